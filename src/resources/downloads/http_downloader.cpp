#include "resources/downloads/http_downloader.h"

namespace client {

HTTPDownloader::HTTPDownloader() : Downloader(the<DownloadKinds>().files) {}

void HTTPDownloader::Download(const std::string& url, const std::string& savePath, Completion callBack, FileCheck check,
                              int64_t longest) {
  Unload();  // else it may still write
  std::string file = savePath + ".tmp";
  // What cannot be removed cannot be renamed either: then the download fails.
  guarded("An earlier download", [&] { ClientFiles().remove(file); });
  download_.savePath = savePath;
  download_.check = std::move(check);
  download_.longest = longest;
  start(url, file, std::move(callBack));
}

HttpDownloader::HttpDownloader() : Downloader(the<DownloadKinds>().partialCopies) {}

void HttpDownloader::DownLoad(const std::string& url, const std::string& partialCopy, Completion callBack) {
  if (size_t size = ClientFiles().size(partialCopy)) logInfo("继续上次下载:{}", size);
  start(url, partialCopy, std::move(callBack));
}

std::string HttpDownloader::ConvertDownSize(double size, double totalSize) {
  char unit = 'K';
  size /= 1024;
  totalSize /= 1024;
  if (totalSize > 1024) {
    unit = 'M';
    size /= 1024;
    totalSize /= 1024;
  }
  return fmt::format("{:.2f}{}/{:.2f}{}", size, unit, totalSize, unit);
}

}  // namespace client
