#include "engine/urls/url_transport.h"

#include "engine/log.h"
#include "engine/urls/url.h"

namespace engine {
namespace {

void tell(UrlJob& job, UrlAnswer& answer) {
  bool done = job.done;
  answer.received = job.received;
  if (done) {
    if (job.refused) logError("{}", job.error);  // a file that is only missing is no news
    answer.error = std::move(job.error);
    if (answer.error.empty()) answer.bytes = std::move(job.bytes);
    answer.progress = 1;
    answer.done = true;
  } else if (answer.received > 0) {
    int64_t length = job.length;  // a server need not tell it; then we show half of the way
    answer.progress = length ? float(answer.received) / float(length) : 0.5f;
  }
}

}  // namespace

void UrlTransport::carry(UrlRequest& request) {
  running_.push_back({&request, nullptr});
  if (script) return;
  auto job = running_.back().job = std::make_shared<UrlJob>();
  job->url = request.url();
  job->form = request.form();
  job->longestAnswer = request.longestAnswer();
  try {
    job->file = fileOfUrl(request.url());
  } catch (const std::invalid_argument& refused) {
    return job->finish(refused.what());
  }
  worker_.start(job);
}

void UrlTransport::update() {
  for (size_t i = 0, count = running_.size(); i < count; ++i) {  // a script may make further requests
    auto [request, job] = running_[i];
    if (!request) {
      if (job) worker_.stop(*job);
    } else if (job) {
      tell(*job, request->answer_);
    } else {
      script(*request, request->answer_);
    }
  }
  std::erase_if(running_, [](const Running& running) { return !running.request || running.request->done(); });
  std::erase_if(ownerless_, [](const auto& request) { return request->done(); });
}

}  // namespace engine
