#pragma once
#include <string>

#include "engine/script/script_machine.h"

// Runs a text, and gives its results as text, or what went wrong.
inline std::string outcomeOf(engine::ScriptMachine& machine, const std::string& text) {
  try {
    std::string all;
    for (auto& result : machine.runText(text))
      all += (all.empty() ? "" : " ") + (result.isNone() ? "none" : result.toText().value_or(result.inWords()));
    return all;
  } catch (const engine::ScriptError& error) {
    std::string words = error.what();
    return words.substr(0, words.find("\nstack traceback"));
  }
}
