#pragma once
#include <curl/curl.h>

#include <chrono>
#include <stop_token>
#include <string>

namespace engine {

// Keeps the connections of transfers open for those that follow. For one transfer at a time, on any thread.
class CurlConnections {
 public:
  CurlConnections() : set_(curl_multi_init()) {}
  ~CurlConnections() { curl_multi_cleanup(set_); }
  CurlConnections(const CurlConnections&) = delete;
  CurlConnections& operator=(const CurlConnections&) = delete;

 private:
  friend class CurlTransfer;
  CURLM* set_;  // unlike a single transfer, a set can be woken
};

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
  template <class Value>
  Value info(CURLINFO what) const {
    Value value{};
    curl_easy_getinfo(curl_, what, &value);
    return value;
  }
  std::string header(const char* name) const;  // of the answer; empty when it has none
  // Returns when the transfer has ended or was told to stop, or when the answer, or its next byte, takes too long.
  CURLcode perform(CurlConnections& connections, const std::stop_token& stop, std::chrono::milliseconds answerTimeout,
                   std::chrono::milliseconds readTimeout);
  std::string describe(CURLcode failure) const { return *error_ ? error_ : curl_easy_strerror(failure); }

 private:
  CURL* curl_;
  char error_[CURL_ERROR_SIZE] = "";
};

}  // namespace engine
