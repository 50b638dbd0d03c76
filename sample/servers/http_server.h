#pragma once
#include <memory>
#include <string>
#include <thread>

namespace httplib {
class Server;
}

namespace client {

// A web server on loopback, on a port of its own. Whoever has one says how it answers, and starts it.
class HttpServer {
 public:
  HttpServer();
  ~HttpServer();  // waits for the answers that are under way

  httplib::Server& answers() { return *server_; }
  void start();

  std::string address() const { return "127.0.0.1:" + std::to_string(port_); }

 private:
  std::unique_ptr<httplib::Server> server_;
  int port_;
  std::thread thread_;
};

}  // namespace client
