/*
 * Speaks a framed binary protocol over TCP. Each accepted connection becomes a Session that reads
 * a header, then a body, serves it and reads again. Requests found in the table of answers are
 * handled here; the others go to the connection's own Adventure once the rules are loaded, and a
 * timer lets the adventures pass their rounds. Changing state belongs to the one thread that runs
 * the io_context, so public methods post their work there and wait for it instead of locking.
 */
#include "sample/servers/game_server.h"

#include <asio/ip/tcp.hpp>
#include <asio/read.hpp>
#include <asio/steady_timer.hpp>
#include <asio/write.hpp>
#include <ctime>
#include <future>
#include <map>
#include <optional>
#include <set>
#include <thread>

#include "messages/core/chat.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/login.h"
#include "net/proto/proto_factory.h"
#include "sample/servers/adventure.h"

namespace client {
namespace {

using asio::ip::tcp;

constexpr const char* address = "127.0.0.1";
constexpr auto lateness = std::chrono::milliseconds(200), roundTime = std::chrono::milliseconds(2000);

}  // namespace

// The context is declared first because the acceptor and the timers are built on it, and so that
// it is destroyed after them and after the sessions with their sockets.
struct GameServer::Parts {
  explicit Parts(int port) : acceptor(context, {asio::ip::make_address(address), uint16_t(port)}) {}

  asio::io_context context{1};
  tcp::acceptor acceptor;
  asio::steady_timer nextRound{context}, nextVisit{context};
  std::optional<GameRules> rules;
  GameServerFault fault = GameServerFault::none;
  std::set<std::shared_ptr<Session>> sessions;
  int visits = 0;
  std::vector<Request> requests;
  std::vector<Proto10200002> voices;  // by their id, less 1
  std::thread thread;                 // all else here belongs to it

  void accept();
  void passRounds();

  // Blocks the caller until the server's thread has done the work, and `get` throws again whatever
  // the work threw. Never call it from that thread itself: it would wait for a task that can't
  // start. That wait is also why work may capture the caller's locals by reference.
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

  // Starts one turn of the loop: header, body, answer, and `read` again. The handlers hold `self`,
  // so the session outlives a pending read even when it has left the set. A read already waiting
  // when the server goes deaf still completes and its request is recorded; only the next one isn't
  // started.
  void read() {
    if (server_.fault == GameServerFault::deaf) return;
    asio::async_read(socket_, asio::buffer(head_), [self = shared_from_this()](std::error_code error, size_t) {
      // The length counts what follows it: three more header fields of 4 bytes, then the body. So
      // 12 means an empty body, 20 a body of 8 bytes, and less than 12 can't be a frame.
      if (error || self->head_[0] < 12) return self->leave();
      self->body_.resize(self->head_[0] - 12);
      self->readBody();
    });
  }

  // The write blocks the server's thread until it is done or fails, so two frames to one player
  // never mix.
  void send(const std::string& bytes) {
    std::error_code ignored;  // a player who has left is noticed by reading
    asio::write(socket_, asio::buffer(bytes), ignored);
  }

  void passRound() {
    if (adventure_) answer(adventure_->passRound());
  }

 private:
  void readBody() {
    asio::async_read(socket_, asio::buffer(body_), [self = shared_from_this()](std::error_code error, size_t) {
      if (error) return self->leave();
      // Recorded before it is served, so that `takeRequests` also shows requests whose body
      // doesn't decode.
      self->server_.requests.push_back({self->head_[1], self->head_[2], self->body_});
      try {
        self->serve(self->head_[2]);
      } catch (const std::exception&) {  // a body that doesn't decode
        return self->leave();
      }
      self->read();
    });
  }
  // The table comes first, so those requests are answered even while no world is open; until then
  // the others get no answer. The adventure begins with the first request that isn't in the table,
  // and before that `passRound` does nothing.
  void serve(int32_t request) {
    if (auto found = answers.find(request); found != answers.end()) return (this->*found->second)();
    if (!server_.rules) return;
    if (!adventure_) adventure_.emplace(*server_.rules);
    answer(adventure_->take(request, body_));
  }
  // Only drops the set's hold on the session. The calling handler still has `self`, and the socket
  // closes when the last holder is gone.
  void leave() { server_.sessions.erase(shared_from_this()); }

  // The time travels in the field that otherwise holds the error code, and the body is empty.
  void answerHeartbeat() { answer(frame(50999999, int32_t(std::time(nullptr)))); }
  void answerLogin() { answer(Proto50700101{.gate_ip = address, .gate_port = port()}); }
  void answerGateway() {
    answer(Proto50600101{
        .role_id = Adventure::roleId,
        .scene_addrs = {{.scene_id = Adventure::firstScene, .address = address, .port = port()}},
        .role_list = {{.role_id = Adventure::roleId, .name = "Wanderer", .level = 1, .sex = 1, .career = 1}}});
  }
  // Keeps the recording and announces only its id, channel and length; the content is sent when it
  // is fetched by that id. The first recording gets id 1 and lies at index 0.
  void announceVoice() {
    auto& said = server_.voices.emplace_back(ProtoFactory::deserialize<Proto10200002>(body_));
    const auto id = int64_t(server_.voices.size());
    answer(Proto80200002{.content = {{.channel = said.channel, .voice_id = id, .voice_len = said.voice_len}}});
  }
  void fetchVoice() {
    const int64_t id = ProtoFactory::deserialize<Proto10200006>(body_).voice_id;
    // An id that was never given out is answered with error code -1 and no body.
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
    // An adventure may have nothing to say. Without this check, the faults below would still hang
    // up or send rubbish.
    if (bytes.empty()) return;
    switch (server_.fault) {
      case GameServerFault::none:
        return send(bytes);
      case GameServerFault::deaf:
        return;
      case GameServerFault::late: {
        // The handler holds the timer as well as the session and a copy of the bytes. If the timer
        // were destroyed on return, the wait would be cancelled at once.
        auto timer = std::make_shared<asio::steady_timer>(server_.context, lateness);
        return timer->async_wait([self = shared_from_this(), timer, bytes](std::error_code) { self->send(bytes); });
      }
      case GameServerFault::cut:
        // Of a frame of 12 bytes, 6 go out. The next read on the closed socket fails, and that is
        // how the session leaves the set.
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
  std::optional<Adventure> adventure_;
};

const std::map<int32_t, void (GameServer::Session::*)()> GameServer::Session::answers{
    {10999999, &Session::answerHeartbeat}, {10700101, &Session::answerLogin}, {10600101, &Session::answerGateway},
    {10200002, &Session::announceVoice},   {10200006, &Session::fetchVoice},
};

void GameServer::Parts::accept() {
  acceptor.async_accept([this](std::error_code error, tcp::socket socket) {
    if (error) {  // too many files are open, as a rule
      // Trying again at once could fail over and over without a pause.
      nextVisit.expires_after(lateness);
      return nextVisit.async_wait([this](std::error_code) { accept(); });
    }
    ++visits;
    // Small frames go out without waiting to be gathered into larger packets. Passing `error`
    // keeps a failure here from throwing in the server's thread.
    socket.set_option(tcp::no_delay(true), error);
    (*sessions.insert(std::make_shared<Session>(*this, std::move(socket))).first)->read();
    accept();
  });
}

void GameServer::Parts::passRounds() {
  nextRound.expires_after(roundTime);
  nextRound.async_wait([this](std::error_code error) {
    if (error) return;
    // Sending never erases a session, not even when it closes the socket: leaving happens in a
    // read handler, later. So the set doesn't change under this loop.
    for (auto& session : sessions) session->passRound();
    passRounds();
  });
}

// The first accept and the first timer must be pending before the thread starts, because `run`
// returns as soon as the context has no work.
GameServer::GameServer(int port) : parts_(std::make_unique<Parts>(port)) {
  parts_->accept();
  parts_->passRounds();
  parts_->thread = std::thread([this] { parts_->context.run(); });
}

// Handlers still pending are not run any more. The thread must have ended before the parts it uses
// are destroyed.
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

// The files are read in the caller's thread, so players are served meanwhile, and a failure
// reaches the caller before the server has changed.
void GameServer::openWorld(const std::filesystem::path& content) {
  GameRules rules(content);
  parts_->run([&] { parts_->rules = std::move(rules); });
}

// Unlike a request, an answer has no serial number: its header is length, id and error code. The
// length leaves out its own 4 bytes, so an empty body gives 8. The numbers are in the byte order
// of the machine.
std::string GameServer::frame(int32_t id, int32_t errorCode, std::string_view body) {
  const int32_t head[] = {int32_t(body.size()) + 8, id, errorCode};
  return std::string(reinterpret_cast<const char*>(head), sizeof head).append(body);
}

// Goes straight to `send`, past the faults, so the bytes arrive unchanged even from a deaf server.
// The caller must frame them.
void GameServer::sendToAll(const std::string& bytes) {
  parts_->run([&] {
    for (auto& session : parts_->sessions) session->send(bytes);
  });
}

std::vector<GameServer::Request> GameServer::takeRequests() {
  std::vector<Request> taken;
  // The swap runs in the server's thread, so no request is lost or handed out twice between two
  // calls.
  parts_->run([&] { taken.swap(parts_->requests); });
  return taken;
}

}  // namespace client
