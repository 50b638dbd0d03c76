#pragma once
#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "sample/servers/http_server.h"

namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

namespace client {

// What can go wrong on the way from a resource server to a player.
enum class ServerFault {
  none,
  ignoreRange,  // sends the whole file instead of the rest
  cut,          // hangs up after half of what it should send
  stall,        // falls silent there
  noLength,     // does not say how long the file is
  notFound,
  serverError,
  webPage,  // a login page in place of the file, with status 200
};

// Serves the files of a folder on loopback, whole and in parts, and misbehaves on demand.
class ResourceServer {
 public:
  explicit ResourceServer(std::string folder);
  ~ResourceServer();

  std::string url() const { return "http://" + server_.address(); }

  std::atomic<int> bytesPerSecond = 0;  // to each client; 0 for as many as there can be
  // How the next requests for a file go; after them all is well again.
  void misbehave(const std::string& path, std::deque<ServerFault> faults);
  // The requests so far: the path and, after a blank, the range that was asked for.
  std::vector<std::string> requests() const;

 private:
  void answer(const httplib::Request& request, httplib::Response& response);
  void sendFile(const std::string& file, ServerFault fault, const httplib::Request& request,
                httplib::Response& response);
  size_t nextPiece() const;
  ServerFault note(const httplib::Request& request);

  const std::string folder_;
  mutable std::mutex mutex_;  // guards the next two
  std::map<std::string, std::deque<ServerFault>> faults_;
  std::vector<std::string> requests_;
  std::atomic<bool> ending_ = false;
  HttpServer server_;  // last: its end waits for answers that use the rest
};

}  // namespace client
