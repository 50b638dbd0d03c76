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
  late,     // answers after a moment
  cut,      // hangs up in the middle of the answer
  rubbish,  // answers with something else than a frame
};

// A game server on loopback, in a thread of its own. It is the login server, the gateway, the chat server and the
// server of one scene, in which a few monsters walk about and another player rides to and fro.
class GameServer {
 public:
  struct Request {
    int32_t serial, id;
    std::string body;
    bool operator==(const Request&) const = default;
  };

  explicit GameServer(int port = 0);  // 0: any that is free
  ~GameServer();

  int port() const;
  int visits() const;                     // how many players have connected so far
  void misbehave(GameServerFault fault);  // from now on
  void sendMonstersAway();                // from now on the scene is empty
  void sendToAll(const std::string& bytes);
  static std::string frame(int32_t id, int32_t errorCode = 0, std::string_view body = {});
  std::vector<Request> takeRequests();  // those that came since the last call

 private:
  class Session;
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace client
