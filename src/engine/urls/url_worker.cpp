#include "engine/urls/url_worker.h"

#include <algorithm>
#include <new>
#include <utility>

#include "engine/urls/curl_transfer.h"
#include "engine/urls/url.h"

namespace engine {
namespace {

constexpr int longestWait = 60'000;  // milliseconds; news wake the thread at once
constexpr long longestSilence = 60;  // seconds without a byte, after which a connection counts as broken

// A job's way through the web.
class WebTransfer {
 public:
  WebTransfer(std::shared_ptr<UrlJob> given, CURLM* transfers)
      : job(std::move(given)), transfer_(job->url), transfers_(transfers) {
    transfer_.set(CURLOPT_WRITEFUNCTION, &WebTransfer::receive);
    transfer_.set(CURLOPT_WRITEDATA, this);
    transfer_.set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    transfer_.set(CURLOPT_LOW_SPEED_TIME, longestSilence);
    if (!job->form.empty()) fillForm();
    curl_multi_add_handle(transfers_, curl());
  }
  ~WebTransfer() {
    curl_multi_remove_handle(transfers_, curl());
    curl_mime_free(form_);
  }

  CURL* curl() const { return transfer_.curl(); }
  void finish(CURLcode result) {
    const bool isTooLong = result == CURLE_WRITE_ERROR;
    job->finish(isTooLong            ? withoutQuery(job->url) + " is too long"
                : result != CURLE_OK ? transfer_.describe(result)
                                     : "");
  }

  const std::shared_ptr<UrlJob> job;

 private:
  void fillForm() {
    form_ = curl_mime_init(curl());
    for (const FormPart& given : job->form) {
      curl_mimepart* part = curl_mime_addpart(form_);
      curl_mime_name(part, given.name.c_str());
      curl_mime_data(part, given.value.data(), given.value.size());
      if (!given.fileName.empty()) curl_mime_filename(part, given.fileName.c_str());
      if (!given.contentType.empty()) curl_mime_type(part, given.contentType.c_str());
    }
    transfer_.set(CURLOPT_MIMEPOST, form_);
  }

  // Gives how much it has taken; less than all ends the transfer. The library knows no exceptions.
  static size_t receive(char* data, size_t, size_t size, WebTransfer* self) noexcept try {
    UrlJob& job = *self->job;
    auto length = self->transfer_.info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    job.length = std::max<curl_off_t>(length, 0);
    if (std::max(job.bytes.size() + size, size_t(job.length)) > job.longestAnswer) return 0;
    job.bytes.append(data, size);
    job.received = int64_t(job.bytes.size());
    return size;
  } catch (const std::bad_alloc&) {
    return 0;
  }

  CurlTransfer transfer_;
  CURLM* transfers_;
  curl_mime* form_ = nullptr;
};

void readWhole(UrlJob& job) {
  job.bytes = job.files.read(job.file);
  job.received = int64_t(job.bytes.size());
  job.finish();
}

}  // namespace

void UrlJob::finish(std::string failure) {
  error = std::move(failure);
  done = true;
}

UrlWorker::UrlWorker() : transfers_(curl_multi_init()), thread_([this] { run(); }) {}

UrlWorker::~UrlWorker() {
  ending_ = true;
  curl_multi_wakeup(transfers_);
  thread_.join();
  curl_multi_cleanup(transfers_);
}

void UrlWorker::start(std::shared_ptr<UrlJob> job) {
  {
    std::lock_guard lock(mutex_);
    arrived_.push_back(std::move(job));
  }
  curl_multi_wakeup(transfers_);
}

void UrlWorker::stop(UrlJob& job) {
  job.stopped = true;
  curl_multi_wakeup(transfers_);
}

std::vector<std::shared_ptr<UrlJob>> UrlWorker::takeArrived() {
  std::lock_guard lock(mutex_);
  return std::exchange(arrived_, {});
}

void UrlWorker::run() {
  std::vector<std::unique_ptr<WebTransfer>> running;
  while (!ending_) {
    for (auto& job : takeArrived()) {
      try {
        if (job->file.empty()) {
          running.push_back(std::make_unique<WebTransfer>(job, transfers_));
        } else {
          readWhole(*job);
        }
      } catch (const std::exception& failure) {
        auto* ofFile = dynamic_cast<const std::filesystem::filesystem_error*>(&failure);
        job->refused = ofFile && ofFile->code() == std::errc::permission_denied;
        job->finish(failure.what());
      }
    }
    std::erase_if(running, [](const auto& transfer) { return transfer->job->stopped.load(); });

    int left = 0;
    curl_multi_perform(transfers_, &left);
    while (CURLMsg* message = curl_multi_info_read(transfers_, &left)) {
      auto ended = std::find_if(running.begin(), running.end(),
                                [&](const auto& transfer) { return transfer->curl() == message->easy_handle; });
      (*ended)->finish(message->data.result);
      running.erase(ended);
    }
    curl_multi_poll(transfers_, nullptr, 0, longestWait, nullptr);
  }
}

}  // namespace engine
