#pragma once
#include <string_view>

#include "engine/values/value.h"

namespace client {

// How client code calls a function of the scripts, by its dotted name. An error in the script ends at the call: it is
// logged and counts as no answer. So does a function that is missing.
//
//   Scripts::tell("Game.OnApplicationPause", {paused});
//   if (Scripts::ask<bool>("MapManager.IsCrossServer")) …
struct Scripts {
  static void tell(std::string_view function, const Value::List& arguments = {});

  static Value ask(std::string_view function, const Value::List& arguments = {});  // its first result
  // `otherwise` is returned when there is no answer, or when the answer is no T.
  template <class T>
  static T ask(std::string_view function, const Value::List& arguments = {}, T otherwise = T()) {
    const Value answer = ask(function, arguments);
    return answer.isNone() ? otherwise : answer.to<T>().value_or(otherwise);
  }
};

}  // namespace client
