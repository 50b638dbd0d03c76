#include "sample/servers/http_server.h"

#include <httplib.h>

#include <stdexcept>

namespace client {

HttpServer::HttpServer() : server_(std::make_unique<httplib::Server>()) {
  server_->set_keep_alive_max_count(1);  // its end would wait for clients that keep a connection
  port_ = server_->bind_to_any_port("127.0.0.1");
  if (port_ < 0) throw std::runtime_error("a server finds no free port");
}

HttpServer::~HttpServer() {
  if (!thread_.joinable()) return;
  server_->stop();
  thread_.join();
}

void HttpServer::start() {
  thread_ = std::thread([this] { server_->listen_after_bind(); });
  while (!server_->is_running()) std::this_thread::yield();  // before that it could not be stopped
}

}  // namespace client
