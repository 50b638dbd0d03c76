#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/urls/url_request.h"
#include "engine/urls/url_worker.h"

namespace engine {

// Carries all URL requests: hands them to a worker thread and brings the answers to the main thread.
class UrlTransport {
 public:
  void update();  // once a frame

  // When set, this function plays the servers for all requests made from then on: it is called in every frame for each
  // request that is not done.
  std::function<void(const UrlRequest&, UrlAnswer&)> script;

 private:
  friend class UrlRequest;
  void carry(UrlRequest& request);
  void keep(std::unique_ptr<UrlRequest> request) { ownerless_.push_back(std::move(request)); }

  struct Running {
    Ref<UrlRequest> request;
    std::shared_ptr<UrlJob> job;  // null when scripted
  };
  std::vector<Running> running_;
  std::vector<std::unique_ptr<UrlRequest>> ownerless_;
  UrlWorker worker_;
};

}  // namespace engine
