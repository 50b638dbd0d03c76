#include "sample/servers/game_server.h"

#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/steady_timer.hpp>
#include <asio/write.hpp>
#include <ctime>
#include <future>
#include <set>
#include <thread>

namespace client {
namespace {

using asio::ip::tcp;

constexpr auto lateness = std::chrono::seconds(1);

}  // namespace

struct GameServer::Parts {
  asio::io_context context{1};
  tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
  GameServerFault fault = GameServerFault::none;
  std::set<std::shared_ptr<Session>> sessions;
  std::vector<Request> requests;
  std::thread thread;  // all else here belongs to it

  void accept();
  template <class Work>
  void run(Work work) {  // in that thread
    std::packaged_task<void()> task(work);
    auto done = task.get_future();
    asio::post(context, std::move(task));
    done.get();
  }
};

// One player's connection.
class GameServer::Session : public std::enable_shared_from_this<Session> {
 public:
  Session(Parts& server, tcp::socket socket) : server_(server), socket_(std::move(socket)) {}

  void read() {
    if (server_.fault == GameServerFault::deaf) return;
    asio::async_read(socket_, asio::buffer(head_), [self = shared_from_this()](std::error_code error, size_t) {
      if (error || self->head_[0] < 12) return self->leave();
      self->body_.resize(self->head_[0] - 12);
      self->readBody();
    });
  }
  void send(const std::string& bytes) {
    std::error_code ignored;  // a player who has left is noticed by reading
    asio::write(socket_, asio::buffer(bytes), ignored);
  }

 private:
  void readBody() {
    asio::async_read(socket_, asio::buffer(body_), [self = shared_from_this()](std::error_code error, size_t) {
      if (error) return self->leave();
      self->answer({self->head_[1], self->head_[2], self->body_});
      self->read();
    });
  }

  void answer(const Request& request) {
    server_.requests.push_back(request);
    if (request.id == 10999999) reply(frame(50999999, int32_t(std::time(nullptr)), {}));
  }

  void reply(const std::string& bytes) {
    switch (server_.fault) {
      case GameServerFault::none:
        return send(bytes);
      case GameServerFault::deaf:
        return;
      case GameServerFault::late: {
        auto timer = std::make_shared<asio::steady_timer>(server_.context, lateness);
        return timer->async_wait([self = shared_from_this(), timer, bytes](std::error_code) { self->send(bytes); });
      }
      case GameServerFault::cut:
        return send(bytes.substr(0, bytes.size() / 2));
      case GameServerFault::rubbish:
        return send("HTTP/1.1 400 Bad Request\r\n\r\n");
    }
  }

  void leave() { server_.sessions.erase(shared_from_this()); }

  Parts& server_;
  tcp::socket socket_;
  int32_t head_[4];  // length of the rest, serial number, message id, 0
  std::string body_;
};

void GameServer::Parts::accept() {
  acceptor.async_accept([this](std::error_code error, tcp::socket socket) {
    if (error) return;
    (*sessions.insert(std::make_shared<Session>(*this, std::move(socket))).first)->read();
    accept();
  });
}

GameServer::GameServer() : parts_(std::make_unique<Parts>()) {
  parts_->accept();
  parts_->thread = std::thread([this] { parts_->context.run(); });
}

GameServer::~GameServer() {
  parts_->context.stop();
  parts_->thread.join();
}

int GameServer::port() const { return parts_->acceptor.local_endpoint().port(); }

size_t GameServer::players() const {
  size_t count;
  parts_->run([&] { count = parts_->sessions.size(); });
  return count;
}

void GameServer::misbehave(GameServerFault fault) {
  parts_->run([&] { parts_->fault = fault; });
}

std::string GameServer::frame(int32_t id, int32_t errorCode, std::string_view body) {
  const int32_t head[] = {int32_t(body.size()) + 8, id, errorCode};
  return std::string(reinterpret_cast<const char*>(head), sizeof head).append(body);
}

void GameServer::sendToAll(const std::string& bytes) {
  parts_->run([&] {
    for (auto& session : parts_->sessions) session->send(bytes);
  });
}

std::vector<GameServer::Request> GameServer::takeRequests() {
  std::vector<Request> taken;
  parts_->run([&] { taken.swap(parts_->requests); });
  return taken;
}

}  // namespace client
