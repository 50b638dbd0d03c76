#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/shared.h"

namespace engine {

// One field of a form. With a file name it arrives as an uploaded file.
struct FormPart {
  std::string name;
  std::string value;
  std::string fileName = {};
  std::string contentType = {};
};

// What is known of the answer to a request. It changes between frames only.
struct UrlAnswer {
  bool done = false;  // arrived or failed
  std::string error;  // why it failed; a status from 400 on is a failure too
  float progress = 0;
  int64_t received = 0;  // bytes so far
  std::string bytes;     // once done
};

// Fetches a URL in the background, from the moment it is made. Dropping it stops it.
//
//   http://, https://                a blank in it is sent as %20
//   file://folder/file               also without the "/" at the path's start
//   jar:file://…!/assets/file        a file in the package store
//   folder/file                      the same, by its path
class UrlRequest : public Shared {
 public:
  // The longest answers of each kind, in bytes. A longer one is a failure.
  static constexpr size_t longestList = 1 << 20, longestText = 16 << 20, longestContent = 256 << 20;

  explicit UrlRequest(std::string url, size_t longestAnswer = longestContent);
  UrlRequest(std::string url, std::vector<FormPart> form);  // posts it, for a text
  static void sendOff(std::string url);                     // sends a request whose answer nobody waits for

  const std::string& url() const { return url_; }
  const std::vector<FormPart>& form() const { return form_; }
  size_t longestAnswer() const { return longestAnswer_; }

  bool done() const { return answer_.done; }
  bool failed() const { return !answer_.error.empty(); }
  const std::string& error() const { return answer_.error; }
  float progress() const { return answer_.progress; }  // 0 to 1
  int64_t received() const { return answer_.received; }
  const std::string& bytes() const { return answer_.bytes; }
  std::string text() const;  // without a byte order mark

 private:
  friend class UrlTransport;
  std::string url_;
  std::vector<FormPart> form_;
  size_t longestAnswer_;
  UrlAnswer answer_;
};
void describe(Class<UrlRequest> c);

}  // namespace engine
