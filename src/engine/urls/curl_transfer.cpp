#include "engine/urls/curl_transfer.h"

#include <utility>

#include "engine/urls/url.h"

namespace engine {

CurlTransfer::CurlTransfer(const std::string& url) {
  std::string encoded = encodedUrl(url);
  curl_ = curl_easy_init();
  set(CURLOPT_URL, encoded.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_FAILONERROR, 1L);  // a status from 400 on
  set(CURLOPT_ERRORBUFFER, error_);
  set(CURLOPT_BUFFERSIZE, 256'000L);  // the default costs half of the speed
  set(CURLOPT_NOSIGNAL, 1L);          // we have threads
  set(CURLOPT_TCP_KEEPALIVE, 1L);     // notices when the other side is gone without a word
  set(CURLOPT_QUICK_EXIT, 1L);        // a transfer that is dropped does not wait for an answer from the name server
}

std::string CurlTransfer::header(const char* name) const {
  curl_header* found = nullptr;
  bool given = curl_easy_header(curl_, name, 0, CURLH_HEADER, -1, &found) == CURLHE_OK;
  return given ? found->value : "";
}

CURLcode CurlTransfer::perform(CurlConnections& connections, const std::stop_token& stop,
                               std::chrono::milliseconds answerTimeout, std::chrono::milliseconds readTimeout) {
  using Time = std::chrono::steady_clock;
  CURLM* single = connections.set_;
  std::stop_callback wake(stop, [&] { curl_multi_wakeup(single); });
  curl_multi_add_handle(single, curl_);

  CURLcode result = CURLE_ABORTED_BY_CALLBACK;
  bool answered = false;
  curl_off_t received = 0;
  Time::time_point lastNews = Time::now();
  while (!stop.stop_requested()) {
    int count = 0;
    curl_multi_perform(single, &count);
    if (CURLMsg* ended = curl_multi_info_read(single, &count)) {
      result = ended->data.result;
      break;
    }
    const bool hadAnswer = std::exchange(answered, info<long>(CURLINFO_RESPONSE_CODE) / 100 == 2);
    const curl_off_t before = std::exchange(received, info<curl_off_t>(CURLINFO_SIZE_DOWNLOAD_T));
    if (answered != hadAnswer || received != before) lastNews = Time::now();
    const auto longestSilence = answered ? readTimeout : answerTimeout;
    auto patience = std::chrono::ceil<std::chrono::milliseconds>(lastNews + longestSilence - Time::now());
    if (patience.count() <= 0) {
      result = CURLE_OPERATION_TIMEDOUT;
      break;
    }
    curl_multi_poll(single, nullptr, 0, int(patience.count()), nullptr);
  }
  curl_multi_remove_handle(single, curl_);
  return result;
}

}  // namespace engine
