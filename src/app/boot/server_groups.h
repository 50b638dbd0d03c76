#pragma once
#include <array>
#include <string>

namespace client {

// The makers run their servers in groups: for themselves, for tests, and one for each edition of the game.
enum class ServerType { 内网, 外网测试, 外网正式, 繁体外测服, Varnholt新服, 繁体正式服, 繁体新正式服, kwb繁体正式服 };

// Where the client finds the center server and the resources when its settings don't say so themselves.
struct ServerGroups {
  struct Hosts {
    std::string center, resources;
  };
  std::array<Hosts, 8> hosts;  // by ServerType

  // The groups to which this installation's center server and resource server belong.
  ServerType centerServerType = ServerType::内网;
  ServerType resServerType = ServerType::内网;
};

}  // namespace client
