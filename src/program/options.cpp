#include "program/options.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/texts/number_text.h"

namespace client {
namespace {

double secondsIn(const std::string& text) {
  auto seconds = numberIn<double>(text);
  if (!seconds || !(*seconds >= 0)) throw std::runtime_error("--seconds needs a number from 0 up, not " + text);
  return *seconds;
}

const std::map<std::string, void (*)(Options&, const std::string& value)> optionsWithValue{
    {"--game", [](Options& options, const std::string& value) { options.game = value; }},
    {"--data", [](Options& options, const std::string& value) { options.data = value; }},
    {"--center", [](Options& options, const std::string& value) { options.center = value; }},
    {"--resources", [](Options& options, const std::string& value) { options.resources = value; }},
    {"--seconds", [](Options& options, const std::string& value) { options.seconds = secondsIn(value); }},
};

}  // namespace

const char* const Options::help = R"(client [option…]     runs a game without a screen and shows its log

  --game FOLDER        the game: settings.txt, content and built-in              (.)
  --data FOLDER        where the client is installed, with what it downloads     (.run)
  --center ADDRESS     the center server, which lists the game servers           (that of the settings)
  --resources ADDRESS  the server with the game's newest resources               (that of the settings)
  --seconds NUMBER     how long it runs at most, in real time; 0: it also stays
                       when the player has left, until it is interrupted         (60)
  --classes            lists all that scripts can reach, and runs nothing
  --help               shows this

Exit codes:
  0         the run ended by itself
  1         a script error or an exception was logged; wins over 0, 3, 130 and 143
  2         the call is wrong, or the game can't start
  3         the time ran out
  4         the scripts can't run, and no update is left to mend them
  130, 143  SIGINT or SIGTERM ended it in order; a second signal ends it at once
  any       what a script gave to Engine.Application.quit(code)

docs/your-game.md says what a game consists of. ./dev run takes the sample as the game, and brings its servers.
)";

Options Options::read(const std::vector<std::string>& arguments) {
  Options options;
  if (std::find(arguments.begin(), arguments.end(), "--help") != arguments.end()) {
    options.task = Task::help;
    return options;
  }
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    if (name == "--classes") {
      options.task = Task::classes;
      continue;
    }
    auto option = optionsWithValue.find(name);
    if (option == optionsWithValue.end())
      throw std::runtime_error("There is no option " + name + "; --help lists them");
    if (++i == arguments.size() || arguments[i].empty()) throw std::runtime_error(name + " needs a value");
    option->second(options, arguments[i]);
  }
  return options;
}

}  // namespace client
