#pragma once
#include <filesystem>

namespace sample {

// Installs a game on the phone, below `data`: the client comes with the game's content, and the folder `data`/server
// has what its resource server offers, with that of `game`/newer. When the game has changed since, what the client
// had downloaded is gone.
void install(const std::filesystem::path& game, const std::filesystem::path& data);

}  // namespace sample
