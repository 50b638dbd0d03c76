#pragma once
#include <cstdint>
#include <filesystem>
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

// A game server on loopback, in a thread of its own. It is the login server, the gateway, the chat server and, once
// its world is open, the server of all scenes.
class GameServer {
 public:
  struct Request {
    int32_t serial, id;
    std::string body;
    bool operator==(const Request&) const = default;
  };

  explicit GameServer(int port = 0);  // 0: any that is free
  ~GameServer();

  void openWorld(const std::filesystem::path& content);  // with the tables and maps of that folder

  int port() const;
  int visits() const;                     // how many players have connected so far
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
