#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace client {

// What a player may meet with instead of an answer.
enum class GameServerFault {
  none,
  deaf,     // reads nothing any more
  late,     // answers after a second
  cut,      // breaks off in the middle of the answer
  rubbish,  // answers with something else than a frame
};

// A game server on loopback, in a thread of its own.
class GameServer {
 public:
  struct Request {
    int32_t serial, id;
    std::string body;
    bool operator==(const Request&) const = default;
  };

  GameServer();
  ~GameServer();

  int port() const;
  size_t players() const;
  void misbehave(GameServerFault fault);  // from now on
  void sendToAll(const std::string& bytes);
  static std::string frame(int32_t id, int32_t errorCode = 0, std::string_view body = {});
  std::vector<Request> takeRequests();  // those that came since the last call

 private:
  class Session;
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace client
