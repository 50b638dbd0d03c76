#include <gtest/gtest.h>

#include <asio/ip/tcp.hpp>
#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <chrono>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "resources/downloads/http_downloader.h"
#include "resources/downloads/loom.h"
#include "sample/servers/resource_server.h"
#include "temporary_folder.h"
#include "waiting.h"

using namespace client;
using namespace std::chrono_literals;
namespace fs = std::filesystem;
using enum ServerFault;

namespace {

// One file on a server, and a place to download it to.
struct Downloads : testing::Test {
  Downloads() {
    the<Application>().writableFolder = stored.path();
    setWaits(0ms, 1s);
    writeFile(served / "pack.ab", content);
  }

  void setWaits(std::chrono::milliseconds afterFailure, std::chrono::milliseconds timeout) {
    for (auto* kind : {&the<DownloadKinds>().files, &the<DownloadKinds>().partialCopies}) {
      kind->waitAfterFailure = afterFailure;
      kind->answerTimeout = kind->readTimeout = timeout;
    }
  }
  static std::string makeContent(unsigned seed) {
    std::string bytes(100'000, '\0');
    for (char& c : bytes) c = char((seed = seed * 1'103'515'245 + 12'345) >> 16);
    return bytes;
  }
  // Lets frames pass until the download has ended.
  bool result() {
    waitUntil([&] {
      the<Loom>().update();
      return ended.has_value();
    });
    return *std::exchange(ended, {});
  }
  // What the server was asked since the last call: the range of each request.
  std::vector<std::string> ranges() {
    auto requests = server.requests();
    std::vector<std::string> ranges;
    for (; seen < requests.size(); ++seen) ranges.push_back(requests[seen].substr(std::string("/pack.ab").size()));
    return ranges;
  }

  Services services;
  TemporaryFolder served, stored;
  ResourceServer server{served.path()};
  std::string url = server.url() + "/pack.ab", target = stored / "pack.ab", content = makeContent(1);
  std::optional<bool> ended;
  Downloader::Completion completion = [this](bool success) { ended = success; };
  size_t seen = 0;
};

const std::string whole, half = " bytes=50000-", quarter = " bytes=75000-";

TEST_F(Downloads, EndWithTheServersFileOrTheOldOne) {
  struct Case {
    std::deque<ServerFault> faults;
    bool success;
    std::vector<std::string> ranges;
  };
  for (const Case& given : std::vector<Case>{{{}, true, {whole}},
                                             {{cut, cut}, true, {whole, half, quarter}},
                                             {{stall}, true, {whole, half}},
                                             {{cut, ignoreRange}, true, {whole, half}},
                                             {{serverError, webPage}, true, {whole, whole, whole}},
                                             {{noLength}, true, {whole, whole}},
                                             {{cut, notFound, cut}, false, {whole, half, half}}}) {
    HTTPDownloader downloader;
    writeFile(target, "the old file");
    writeFile(target + ".tmp", "left by an earlier run");
    server.misbehave("/pack.ab", given.faults);
    downloader.Download(url, target, completion, [](const ClientFiles& files, const std::string& file) {
      if (files.read(file).starts_with("<html>")) throw std::runtime_error("a web page");
    });
    EXPECT_TRUE(downloader.isDownloading());
    EXPECT_EQ(result(), given.success);
    EXPECT_FALSE(downloader.isDownloading());
    EXPECT_EQ(readFile(target), given.success ? content : "the old file");
    EXPECT_EQ(ranges(), given.ranges);
  }
}

TEST_F(Downloads, DoNotMixTwoVersionsOfAFile) {
  fs::last_write_time(served / "pack.ab", fs::file_time_type::clock::now() - 24h);
  server.misbehave("/pack.ab", {cut});
  HTTPDownloader downloader;
  downloader.Download(url, target, completion);
  waitUntil([&] { return downloader.curSize() == 50'000; });
  writeFile(served / "pack.ab", makeContent(2));
  EXPECT_TRUE(result());
  EXPECT_EQ(readFile(target), makeContent(2));
  EXPECT_EQ(ranges(), (std::vector{whole, half}));
}

TEST_F(Downloads, MayBeEmpty) {
  writeFile(served / "pack.ab", "");
  HTTPDownloader downloader;
  downloader.Download(url, target, completion);
  EXPECT_TRUE(result());
  EXPECT_EQ(readFile(target), "");
}

TEST_F(Downloads, SaveNothingOfWhatIsTooLong) {
  HTTPDownloader downloader;
  for (int64_t longest : {100'000, 99'999}) {
    downloader.Download(url, target, completion, {}, longest);
    EXPECT_EQ(result(), longest == 100'000);
  }
  EXPECT_EQ(readFile(target + ".tmp"), "");
}

TEST_F(Downloads, FailWithoutNetworkOrWhenTheFileCannotBeSaved) {
  HTTPDownloader downloader;
  the<Application>().reachability = Reachability::none;
  server.misbehave("/pack.ab", {cut});
  downloader.Download(url, target, completion);
  EXPECT_FALSE(result());
  EXPECT_EQ(ranges().size(), 1);

  writeFile(target + "/folder/in the way", "");
  downloader.Download(url, target, completion);
  EXPECT_FALSE(result());
  writeFile(stored / "file", "");
  downloader.Download(url, stored / "file/pack.ab", completion);
  EXPECT_FALSE(result());
  downloader.Download("http://127.0.0.1/a\r\nb", target, completion);
  EXPECT_FALSE(result());
}

TEST_F(Downloads, GoOnWithAPartialCopy) {
  struct Case {
    std::string copy;
    std::deque<ServerFault> faults;
    std::vector<std::string> ranges;
  };
  for (const Case& given : std::vector<Case>{{"", {cut, cut, notFound}, {whole, half, quarter, quarter}},
                                             {content.substr(0, 50'000), {}, {half}},
                                             {content, {}, {" bytes=100000-"}},
                                             {content + "of another file", {}, {" bytes=100015-", whole}}}) {
    HttpDownloader downloader;
    writeFile(target, given.copy);
    server.misbehave("/pack.ab", given.faults);
    downloader.DownLoad(url, target, completion);
    EXPECT_TRUE(result());
    EXPECT_EQ(downloader.progress(), 1);
    EXPECT_EQ(readFile(target), content);
    EXPECT_EQ(ranges(), given.ranges);
  }

  HttpDownloader downloader;
  fs::remove(target);
  server.misbehave("/pack.ab", {cut, notFound, notFound, notFound});
  downloader.DownLoad(url, target, completion);
  EXPECT_FALSE(result());
  downloader.ContinueDownload();
  EXPECT_TRUE(result());
  EXPECT_EQ(readFile(target), content);
}

TEST_F(Downloads, OfCodeWaitForTheAnswerButNotForEachByte) {
  the<DownloadKinds>() = {};
  the<DownloadKinds>().partialCopies.answerTimeout = 50ms;
  server.bytesPerSecond = int(content.size()) * 5;  // in pieces, with 100 ms before each
  HttpDownloader downloader;
  downloader.DownLoad(url, target, completion);
  EXPECT_TRUE(result());
  EXPECT_EQ(ranges(), std::vector{whole});
}

TEST_F(Downloads, StopAtOnceInEveryState) {
  setWaits(1h, 1h);
  HTTPDownloader downloader;
  // While it waits for bytes, for the next attempt, and for the frame that brings the result.
  for (ServerFault fault : {stall, notFound, none}) {
    server.misbehave("/pack.ab", {fault});
    downloader.Download(url, target, completion);
    waitUntil([&] { return fault == none ? fs::exists(target) : !ranges().empty(); });
    downloader.Unload();
    EXPECT_FALSE(downloader.isDownloading());
    the<Loom>().update();
    EXPECT_FALSE(ended);
  }
  auto last = std::make_unique<HTTPDownloader>();
  last->Download(url, target, [&](bool success) {
    last.reset();
    ended = success;
  });
  EXPECT_TRUE(result());
}

TEST(SpeedRule, MeasuresAndThenLimits) {
  struct Case {
    std::vector<int> windows;  // reads in each second
    int limit;                 // of the window after them; 0: none
  };
  for (const Case& given : {Case{{400, 450, 420}, 0}, Case{{800, 700}, 500}, Case{{800, 499}, 0}}) {
    SpeedRule rule(std::make_shared<std::atomic<int>>(0));
    auto now = 5000ms;
    rule.beginAttempt(now);
    for (int reads : given.windows) {
      for (int i = 1; i < reads; ++i) EXPECT_EQ(rule.read(now + 999ms), 0ms);
      EXPECT_EQ(rule.read(now += 1000ms), 0ms);
    }
    for (int window = 0; given.limit && window < 2; ++window) {
      for (int i = 0; i < given.limit; ++i) ASSERT_EQ(rule.read(now + 300ms), 0ms);
      EXPECT_EQ(rule.read(now + 600ms), 400ms);
      now += 1000ms;
    }
    if (!given.limit) {
      for (int i = 0; i < 10'000; ++i) ASSERT_EQ(rule.read(now), 0ms);
    }
  }
}

TEST(DownloadSize, IsShownInTheUnitOfTheTotal) {
  EXPECT_EQ(HttpDownloader::ConvertDownSize(524'288, 10'485'760), "0.50M/10.00M");
  EXPECT_EQ(HttpDownloader::ConvertDownSize(512'000, 1'024'000), "500.00K/1000.00K");
}

TEST_F(Downloads, ShareOneConnection) {
  asio::io_context context;
  asio::ip::tcp::acceptor door(context, {asio::ip::address_v4::loopback(), 0});
  std::jthread answersOneCaller([&] {
    asio::ip::tcp::socket caller = door.accept();
    std::error_code hungUp;
    for (std::string request; asio::read_until(caller, asio::dynamic_buffer(request), "\r\n\r\n", hungUp);
         request = "") {
      asio::write(caller, asio::buffer(std::string("HTTP/1.1 200 OK\r\nContent-Length: 1\r\n\r\nx")));
    }
  });
  HTTPDownloader downloader;
  for (int file = 0; file < 2; ++file) {
    downloader.Download(fmt::format("http://127.0.0.1:{}/", door.local_endpoint().port()), target,
                        [&](bool success) { ended = success; });
    EXPECT_TRUE(result());
  }
}

}  // namespace
