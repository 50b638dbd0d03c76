#include "engine/urls/url_request.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <optional>

#include "engine/device/application.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "engine/urls/url_transport.h"
#include "temporary_folder.h"
#include "waiting.h"

using namespace engine;

namespace {

void updateUntil(const std::function<bool()>& condition) {
  waitUntil(condition, [] { the<UrlTransport>().update(); });
}
const UrlRequest& finish(const UrlRequest& request) {
  updateUntil([&] { return request.done(); });
  return request;
}

// A web server on loopback that tells what it was asked.
struct WebServer {
  WebServer() {
    server.Get("/say", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content("\xEF\xBB\xBF" + request.get_param_value("text"), "text/plain");
    });
    server.Post("/form", [](const httplib::Request&, httplib::Response& response, const httplib::ContentReader& read) {
      read(
          [&](const httplib::MultipartFormData& part) {
            response.body += "[" + part.name + "," + part.filename + "," + part.content_type + "]";
            return true;
          },
          [&](const char* data, size_t size) {
            response.body.append(data, size);
            return true;
          });
    });
    server.Get("/endless", [this](const httplib::Request&, httplib::Response& response) {
      response.set_chunked_content_provider(
          "text/plain", [](size_t, httplib::DataSink& sink) { return sink.write("more", 4); },
          [this](bool) { hungUp = true; });
    });
    server.set_keep_alive_max_count(1);  // its end would wait for clients that keep a connection
    port = server.bind_to_any_port("127.0.0.1");
    thread = std::thread([this] { server.listen_after_bind(); });
    waitUntil([this] { return server.is_running(); });
  }
  ~WebServer() {
    server.stop();
    thread.join();
  }
  std::string url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

  httplib::Server server;
  int port;
  std::thread thread;
  std::atomic<bool> hungUp = false;
};

struct UrlRequests : testing::Test {
  Services services;
};

TEST_F(UrlRequests, ReadFilesByEachFormOfTheirUrl) {
  TemporaryFolder folder;
  const std::string& store = the<Application>().packageStore = folder.path();
  writeFile(store + "/folder/版本 1", "resource=7");
  for (std::string url : {"file://" + store, "file://" + store.substr(1), store, store.substr(1),
                          std::string("jar:file:///data/client.apk!/assets")}) {
    UrlRequest request(url + "/folder/版本 1");
    EXPECT_EQ(finish(request).text(), "resource=7") << url << request.error();
    UrlRequest missing(url + "/folder/missing");
    EXPECT_TRUE(finish(missing).failed()) << url;
  }
  const std::string cutShort = "/etc/passwd" + std::string(1, '\0') + "/../.." + store + "/folder";
  for (const std::string& other : {std::string("jar:file://a!/assets/../../etc/passwd"), cutShort}) {
    UrlRequest request(other);
    EXPECT_TRUE(finish(request).failed()) << other;
  }
}

TEST_F(UrlRequests, TalkToWebServers) {
  WebServer web;
  UrlRequest get(web.url("/say?text=元 宝%21"));
  EXPECT_FALSE(get.done());
  EXPECT_EQ(finish(get).text(), "元 宝!");
  EXPECT_EQ(get.progress(), 1);
  EXPECT_EQ(get.received(), int64_t(get.bytes().size()));

  UrlRequest post(web.url("/form"), {{"voice", std::string("\0\1", 2), "a.png", "image/png"}, {"flag", "test"}});
  EXPECT_EQ(finish(post).bytes(), "[voice,a.png,image/png]" + std::string("\0\1", 2) + "[flag,,]test");

  UrlRequest missing(web.url("/nothing"));
  EXPECT_NE(finish(missing).error().find("404"), std::string::npos) << missing.error();
  for (std::string refused : {web.url("/say?text=a\r\nHost: b"), std::string("gopher://127.0.0.1/")}) {
    UrlRequest request(refused);
    EXPECT_TRUE(finish(request).failed()) << refused;
  }
}

TEST_F(UrlRequests, TakeNoEndlessAnswer) {
  WebServer web;
  UrlRequest request(web.url("/endless?account=anna"), 1000);
  EXPECT_EQ(finish(request).error(), web.url("/endless") + " is too long");
  EXPECT_EQ(request.bytes(), "");
}

TEST_F(UrlRequests, StopWhenDroppedUnlessSentOff) {
  WebServer web;
  std::optional<UrlRequest> request(std::in_place, web.url("/endless"));
  updateUntil([&] { return request->received() > 0; });
  request.reset();
  updateUntil([&] { return web.hungUp.load(); });

  std::atomic<bool> arrived = false;
  web.server.set_logger([&](const httplib::Request&, const httplib::Response&) { arrived = true; });
  UrlRequest::sendOff(web.url("/say?text=statistics"));
  updateUntil([&] { return arrived.load(); });
}

TEST_F(UrlRequests, CanBeAnsweredFrameByFrame) {
  int frame = 0;
  the<UrlTransport>().script = [&](const UrlRequest& request, UrlAnswer& answer) {
    answer.progress = 0.25f * float(++frame);
    answer.done = frame == 3;
    if (answer.done) answer.error = "cut: " + request.url();
  };
  UrlRequest request("http://server/file");
  for (float progress : {0.25f, 0.5f}) {
    the<UrlTransport>().update();
    EXPECT_EQ(request.progress(), progress);
    EXPECT_FALSE(request.done() || request.failed());
  }
  the<UrlTransport>().update();
  the<UrlTransport>().update();
  EXPECT_EQ(frame, 3);
  EXPECT_EQ(request.error(), "cut: http://server/file");
}

}  // namespace
