#pragma once
#include "actors/living/role_player.h"
#include "sample/packages/map_file.h"
#include "sample/servers/game_server.h"
#include "tests/temporary_folder.h"

// Packs its "content", and readies a client for it up to the start of the scripts.
void installContentOf(const TemporaryFolder& folder);

// A stay in the game world, with scripts that do nothing.
void installGameOn(const sample::MapPicture& map, const TemporaryFolder& folder);
client::RolePlayer& enterWorldOf(const client::GameServer& server, int sceneId = 1, glm::vec2 place = {});
