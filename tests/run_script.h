#pragma once
#include <string>

#include "engine/values/value.h"

// Runs a text among the client's scripts, with the arguments as `...`. Gives its first result, and throws what it
// throws.
engine::Value runScript(const std::string& text, const engine::Value::List& arguments = {});
