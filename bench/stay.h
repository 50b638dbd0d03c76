#pragma once
#include <string>
#include <vector>

#include "actors/own/role_player.h"
#include "net/proto/proto_factory.h"
#include "sample/packages/map_file.h"
#include "sample/servers/game_server.h"
#include "tests/client_start.h"
#include "tests/temporary_folder.h"

// Installs the game and starts its scripts.
void startGame(const client::GameFiles& files, const TemporaryFolder& folder);

// Frames without game time until no load waits any more. Gives the milliseconds of each.
std::vector<double> finishLoads();

// As it is handed on from the socket: its frame without the length.
template <client::ProtoStruct T>
std::string packetOf(const T& message) {
  return client::GameServer::frame(T::protoClass.id(), 0, client::ProtoFactory::serialize(message)).substr(4);
}

// A stay in the game world, with scripts that do nothing.
void startGameOn(const sample::MapPicture& map, const TemporaryFolder& folder);
client::RolePlayer& enterWorldOf(const client::GameServer& server, int sceneId = 1, glm::vec2 place = {});
