#include "sample/servers/game_server.h"

#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/steady_timer.hpp>
#include <asio/write.hpp>
#include <ctime>
#include <future>
#include <map>
#include <set>
#include <thread>

#include "messages/core/chat.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/login.h"
#include "messages/core/movement.h"
#include "net/proto/proto_factory.h"

namespace client {
namespace {

using asio::ip::tcp;

constexpr const char* address = "127.0.0.1";
constexpr int scene = 1001;
constexpr int64_t rider = 100;
constexpr float riderY = 4;
constexpr auto lateness = std::chrono::milliseconds(200), roundTime = std::chrono::milliseconds(2000);

}  // namespace

struct GameServer::Parts {
  explicit Parts(int port) : acceptor(context, {asio::ip::make_address(address), uint16_t(port)}) {}

  asio::io_context context{1};
  tcp::acceptor acceptor;
  asio::steady_timer nextRound{context};
  int monsters = 3;
  int round = 0;  // of the monsters' walk
  GameServerFault fault = GameServerFault::none;
  std::set<std::shared_ptr<Session>> sessions;
  int visits = 0;
  std::vector<Request> requests;
  std::vector<Proto10200002> voices;  // by their id, less 1
  std::thread thread;                 // all else here belongs to it

  void accept();
  void walk();
  ProtoCoord place(int monster) const { return {.pixel_x = float(10 * monster + round % 10), .pixel_y = 20}; }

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

  void walk() {
    for (int monster = 0; inScene_ && monster < server_.monsters; ++monster) {
      answer(Proto80400105{.mover_id = monster, .step_list = {server_.place(monster)}});
    }
    if (inScene_ && server_.monsters > 0) rideOn();
  }

 private:
  void readBody() {
    asio::async_read(socket_, asio::buffer(body_), [self = shared_from_this()](std::error_code error, size_t) {
      if (error) return self->leave();
      self->server_.requests.push_back({self->head_[1], self->head_[2], self->body_});
      auto found = answers.find(self->head_[2]);
      if (found != answers.end()) (self.get()->*found->second)();
      self->read();
    });
  }
  void leave() { server_.sessions.erase(shared_from_this()); }

  void answerHeartbeat() { answer(frame(50999999, int32_t(std::time(nullptr)))); }
  void answerLogin() { answer(Proto50700101{.gate_ip = address, .gate_port = port()}); }
  void answerGateway() {
    answer(Proto50600101{.role_id = 1,
                         .scene_addrs = {{.scene_id = scene, .address = address, .port = port()}},
                         .role_list = {{.role_id = 1, .name = "Wanderer", .level = 1, .sex = 1, .career = 1}}});
  }
  void enterScene() {
    for (int monster = 0; monster < server_.monsters; ++monster) {
      auto [x, y] = server_.place(monster);
      answer(Proto80400111{.ai_id = monster, .ai_blood = 100, .scene_id = scene, .pixel_x = x, .pixel_y = y});
    }
    if (server_.monsters > 0) showRider();
    inScene_ = true;
  }
  void showRider() {
    riderX_ = 2;
    answer(Proto80400102{.role_id = rider,
                         .name = "Courier",
                         .career = 1,
                         .pixel_x = riderX_,
                         .pixel_y = riderY,
                         .speed = 100,
                         .weapon_id = 101110001,
                         .mount_sort = 600000001,
                         .wing_id = 1});
    answer(Proto80400103{.beast_id = rider + 1,
                         .master_id = rider,
                         .beast_name = "Ember",
                         .ability = 150,
                         .beast_speed = 100,
                         .beast_appearance_id = 1});
  }
  void rideOn() {  // past the player, and back the next time
    Proto80400105 ride{.mover_id = rider};
    const float step = riderX_ < 5 ? 1 : -1;
    for (int i = 0; i < 6; ++i) ride.step_list.push_back({.pixel_x = riderX_ += step, .pixel_y = riderY});
    answer(ride);
  }
  void announceVoice() {
    auto& said = server_.voices.emplace_back(ProtoFactory::deserialize<Proto10200002>(body_));
    const auto id = int64_t(server_.voices.size());
    answer(Proto80200002{.content = {{.channel = said.channel, .voice_id = id, .voice_len = said.voice_len}}});
  }
  void fetchVoice() {
    const int64_t id = ProtoFactory::deserialize<Proto10200006>(body_).voice_id;
    if (id < 1 || id > int64_t(server_.voices.size())) return answer(frame(50200006, -1));
    const Proto10200002& said = server_.voices[id - 1];
    answer(Proto50200006{.voice_id = id, .content = said.vcontent, .time_length = said.voice_len});
  }
  int port() const { return server_.acceptor.local_endpoint().port(); }

  template <ProtoStruct T>
  void answer(const T& message) {
    answer(frame(T::protoClass.id(), 0, ProtoFactory::serialize(message)));
  }
  void answer(const std::string& bytes) {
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
        send(bytes.substr(0, bytes.size() / 2));
        return socket_.close();
      case GameServerFault::rubbish:
        return send("HTTP/1.1 400 Bad Request\r\n\r\n");
    }
  }

  static const std::map<int32_t, void (Session::*)()> answers;  // by the id of the request

  Parts& server_;
  tcp::socket socket_;
  int32_t head_[4];  // length of the rest, serial number, message id, 0
  std::string body_;
  bool inScene_ = false;
  float riderX_ = 0;
};

const std::map<int32_t, void (GameServer::Session::*)()> GameServer::Session::answers{
    {10999999, &Session::answerHeartbeat}, {10700101, &Session::answerLogin}, {10600101, &Session::answerGateway},
    {10200002, &Session::announceVoice},   {10200006, &Session::fetchVoice},  {10400108, &Session::enterScene},
};

void GameServer::Parts::accept() {
  acceptor.async_accept([this](std::error_code error, tcp::socket socket) {
    if (error) return;
    ++visits;
    (*sessions.insert(std::make_shared<Session>(*this, std::move(socket))).first)->read();
    accept();
  });
}

void GameServer::Parts::walk() {
  nextRound.expires_after(roundTime);
  nextRound.async_wait([this](std::error_code error) {
    if (error) return;
    ++round;
    for (auto& session : sessions) session->walk();
    walk();
  });
}

GameServer::GameServer(int port) : parts_(std::make_unique<Parts>(port)) {
  parts_->accept();
  parts_->walk();
  parts_->thread = std::thread([this] { parts_->context.run(); });
}

GameServer::~GameServer() {
  parts_->context.stop();
  parts_->thread.join();
}

int GameServer::port() const { return parts_->acceptor.local_endpoint().port(); }

int GameServer::visits() const {
  int count;
  parts_->run([&] { count = parts_->visits; });
  return count;
}

void GameServer::misbehave(GameServerFault fault) {
  parts_->run([&] { parts_->fault = fault; });
}

void GameServer::sendMonstersAway() {
  parts_->run([&] { parts_->monsters = 0; });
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
