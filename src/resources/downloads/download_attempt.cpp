#include "resources/downloads/download_attempt.h"

#include <unistd.h>

#include <cerrno>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <memory>
#include <mutex>
#include <system_error>
#include <utility>

#include "engine/urls/curl_transfer.h"

namespace client {
namespace {

using std::chrono::milliseconds;

// The real time also where a test holds the client's clock: the network knows no other.
milliseconds now() {
  return std::chrono::duration_cast<milliseconds>(std::chrono::steady_clock::now().time_since_epoch());
}

void sleep(const std::stop_token& stop, milliseconds time) {
  if (time <= milliseconds(0)) return;
  std::mutex mutex;
  std::unique_lock lock(mutex);
  std::condition_variable_any().wait_for(lock, stop, time, [] { return false; });
}

// A file to append to. Unbuffered: after a full disk it still holds the beginning of what came, and nothing twice.
class PartialFile {
 public:
  PartialFile(const ClientFiles& files, const std::string& path) : file_(files.open(path, "ab")) {
    std::setvbuf(file_, nullptr, _IONBF, 0);
    std::fseek(file_, 0, SEEK_END);
  }
  ~PartialFile() {
    if (file_) std::fclose(file_);
  }
  PartialFile(const PartialFile&) = delete;
  PartialFile& operator=(const PartialFile&) = delete;

  int64_t size() const { return ftello(file_); }
  bool append(const char* data, size_t size) { return std::fwrite(data, 1, size, file_) == size; }
  bool clear() { return ftruncate(fileno(file_), 0) == 0; }
  bool close() { return std::fclose(std::exchange(file_, nullptr)) == 0; }

 private:
  std::FILE* file_;
};

class Attempt {
 public:
  Attempt(Download& download, const std::stop_token& stop, AttemptResult& result)
      : download_(download),
        stop_(stop),
        result_(result),
        file_(download.files, download.file),
        transfer_(download.url) {}

  void run() {
    offset_ = download_.curSize = file_.size();
    download_.speed.beginAttempt(now());
    CURLcode ended = fetch();
    if (stop_.stop_requested()) return;
    if (ended == CURLE_OK && !answered_ && !beginAnswer()) ended = CURLE_WRITE_ERROR;  // an empty file
    if (ended != CURLE_OK && !isNothingLeft()) return tellFailure(ended);
    if (download_.kind.reports) log(LogLevel::info, "{}下载结束:{}", download_.url, download_.curSize.load());
    finish();
  }

 private:
  CURLcode fetch() {
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(nullptr, curl_slist_free_all);
    auto add = [&](const std::string& header) { headers.reset(curl_slist_append(headers.release(), header.c_str())); };
    add(download_.kind.header);
    if (offset_ > 0) {
      transfer_.set(CURLOPT_RANGE, fmt::format("{}-", offset_).c_str());
      if (!download_.modified.empty()) add("If-Range: " + download_.modified);  // else the whole new file
    }
    transfer_.set(CURLOPT_HTTPHEADER, headers.get());
    transfer_.set(CURLOPT_WRITEFUNCTION, &Attempt::receive);
    transfer_.set(CURLOPT_WRITEDATA, this);
    if (!download_.connections) download_.connections = std::make_shared<CurlConnections>();
    return transfer_.perform(*download_.connections, stop_, download_.kind.answerTimeout, download_.kind.readTimeout);
  }

  static size_t receive(char* data, size_t, size_t size, Attempt* self) {
    return self->take(data, size) ? size : CURL_WRITEFUNC_ERROR;
  }
  bool take(const char* data, size_t size) {
    if (!answered_ && !beginAnswer()) return false;
    if (!file_.append(data, size)) return fail(std::strerror(errno));
    download_.curSize += int64_t(size);
    for (size_t read = 0; read < size; read += SpeedRule::readSize) sleep(stop_, download_.speed.read(now()));
    return !stop_.stop_requested();
  }

  // A server may send the whole file, or another part, where we asked for the rest.
  bool beginAnswer() {
    answered_ = true;
    bool isPart = status() == 206;
    bool isRest = isPart && transfer_.header("Content-Range").starts_with(fmt::format("bytes {}-", offset_));
    if (!isRest && !startOver()) return fail(std::strerror(errno));
    if (isPart && !isRest) return fail("the server sent another part of the file");

    auto length = transfer_.info<curl_off_t>(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
    if (length < 0) return fail("the server does not tell how long the file is");  // we could not tell when it is whole
    if (const int64_t allowed = download_.longest - offset_; length > allowed) {
      return fail(fmt::format("{} bytes would come, and {} are allowed", length, allowed));
    }
    download_.totalSize = length + offset_;
    if (std::string modified = transfer_.header("Last-Modified"); !modified.empty()) download_.modified = modified;
    download_.isDownloading = true;
    if (download_.kind.reports) {
      log(LogLevel::info, "要下载的大小:{}", length);
      log(LogLevel::info, "文件总大小:{}", download_.totalSize.load());
    }
    return true;
  }

  long status() const { return transfer_.info<long>(CURLINFO_RESPONSE_CODE); }
  bool startOver() {
    offset_ = download_.curSize = 0;
    return file_.clear();
  }

  // An earlier attempt may have got the last byte, but not the end of the answer.
  bool isNothingLeft() {
    if (status() != 416) return false;
    if (transfer_.header("Content-Range") == fmt::format("bytes */{}", offset_)) {
      download_.totalSize = offset_;
      return true;
    }
    startOver();  // what we have is not the beginning of that file
    return false;
  }

  void tellFailure(CURLcode ended) {
    std::string reason = problem_.empty() ? transfer_.describe(ended) : problem_;
    if (answered_) return log(LogLevel::error, "下载异常:{}\n{}", reason, download_.url);
    log(LogLevel::error, "下载失败: {}\n{}", download_.url, reason);
    sleep(stop_, download_.kind.waitAfterFailure);
  }

  // Gives the complete file its name. Where that fails, nothing of it is worth keeping.
  void finish() {
    try {
      if (!file_.close()) throw std::system_error(errno, std::generic_category(), download_.file);
      if (download_.check) download_.check(download_.files, download_.file);
      if (!download_.savePath.empty()) download_.files.move(download_.file, download_.savePath);
      result_.success = true;
    } catch (const std::exception&) {
      download_.files.remove(download_.file);
      throw;
    }
  }

  bool fail(std::string problem) {
    problem_ = std::move(problem);
    return false;
  }
  template <class... Args>
  void log(LogLevel level, fmt::format_string<Args...> text, Args&&... args) {
    result_.log.push_back({level, fmt::format(text, std::forward<Args>(args)...)});
  }

  Download& download_;
  const std::stop_token& stop_;
  AttemptResult& result_;
  PartialFile file_;
  CurlTransfer transfer_;
  int64_t offset_ = 0;     // where the answer's first byte belongs
  bool answered_ = false;  // the server sends something
  std::string problem_;    // of ours
};

}  // namespace

AttemptResult attemptDownload(Download& download, const std::stop_token& stop) {
  AttemptResult result;
  try {
    Attempt(download, stop, result).run();
  } catch (const std::exception& failure) {
    result.log.push_back({LogLevel::error, fmt::format("下载失败Exception: {}\n{}", download.url, failure.what())});
  }
  return result;
}

}  // namespace client
