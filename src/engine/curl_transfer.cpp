#include "engine/curl_transfer.h"

#include "engine/url.h"

namespace engine {

CurlTransfer::CurlTransfer(const std::string& url) {
  std::string encoded = encodedUrl(url);
  curl_ = curl_easy_init();
  set(CURLOPT_URL, encoded.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_FAILONERROR, 1L);  // a status from 400 on
  set(CURLOPT_ERRORBUFFER, error_);
  set(CURLOPT_NOSIGNAL, 1L);    // we have threads
  set(CURLOPT_QUICK_EXIT, 1L);  // a transfer that is dropped does not wait for an answer from the name server
}

}  // namespace engine
