#pragma once
#include <atomic>
#include <chrono>
#include <memory>

namespace client {

// What distinguishes the downloaders.
struct DownloadKind {
  int attempts;
  std::chrono::milliseconds answerTimeout;  // until the answer begins
  std::chrono::milliseconds readTimeout;    // for each further byte
  const char* header;                       // sent with each request
  bool busyAtOnce;                          // "is downloading" from the call on, else from the first answer on
  bool reports;                             // logs sizes

  std::chrono::milliseconds waitAfterFailure{3000};
  std::shared_ptr<std::atomic<int>> maxSpeed = std::make_shared<std::atomic<int>>(0);
};

// The two kinds of this client. Tests shorten the waits.
struct DownloadKinds {
  DownloadKind files{
      3, std::chrono::seconds(25), std::chrono::seconds(25), "Content-Type: application/octet-stream", true, false};
  // Once its server has answered, it may pause for as long as a player waits.
  DownloadKind partialCopies{4, std::chrono::seconds(5), std::chrono::hours(24), "Connection: close", false, true};
};

}  // namespace client
