#pragma once
#include <string>

namespace engine {

// The file that a URL names, or an empty text when it leads into the web. UrlRequest lists the forms.
std::string fileOfUrl(const std::string& url);

// A web address as it is sent: blanks and characters beyond ASCII are encoded. Throws std::invalid_argument for a
// control character, with which a request could be split in two.
std::string encodedUrl(const std::string& url);

// The web address of a server, which may be given without its scheme.
inline std::string webAddress(const std::string& server) {
  return server.find("://") == std::string::npos ? "http://" + server : server;
}

// For the log: the query may hold passwords and the like.
inline std::string withoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }

}  // namespace engine
