/*
 * Command that packs a game's next release and prints its number or what went wrong. It exits with
 * 0 after success or --help, with 1 for a ScriptError, and with 2 for wrong arguments or another
 * failure.
 */
#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <filesystem>
#include <string_view>

#include "engine/objects/services.h"
#include "engine/script/script_error.h"
#include "packing/release.h"

int main(int count, char** arguments) {
  const bool asksForHelp = std::count(arguments + 1, arguments + count, std::string_view("--help")) > 0;
  if (asksForHelp || count != 3) {
    fmt::print(
        "pack GAME FOLDER    writes the next release of a game into the folder that its resource server offers\n");
    return asksForHelp ? 0 : 2;
  }
  engine::Services services;
  try {
    std::filesystem::path content = arguments[1];
    // GAME may be the content folder itself or the folder that holds it.
    if (std::filesystem::is_directory(content / "content")) content /= "content";
    fmt::print("Release {} is in {}\n", client::Release::packNext(content, arguments[2]), arguments[2]);
  } catch (const engine::ScriptError& failure) {
    fmt::print(stderr, "{}\nThere is no new release\n", failure.what());
    return 1;
  } catch (const std::exception& failure) {
    fmt::print(stderr, "{}\n", failure.what());
    return 2;
  }
}
