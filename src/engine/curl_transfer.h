#pragma once
#include <curl/curl.h>

#include <string>

namespace engine {

// A transfer by libcurl, with what all of ours have in common. For sources only: curl's header is heavy.
class CurlTransfer {
 public:
  explicit CurlTransfer(const std::string& url);  // throws std::invalid_argument when the URL is refused
  ~CurlTransfer() { curl_easy_cleanup(curl_); }
  CurlTransfer(const CurlTransfer&) = delete;
  CurlTransfer& operator=(const CurlTransfer&) = delete;

  CURL* curl() const { return curl_; }
  template <class Value>
  void set(CURLoption option, Value value) {
    curl_easy_setopt(curl_, option, value);
  }
  std::string describe(CURLcode failure) const { return *error_ ? error_ : curl_easy_strerror(failure); }

 private:
  CURL* curl_;
  char error_[CURL_ERROR_SIZE] = "";
};

}  // namespace engine
