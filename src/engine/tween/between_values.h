#pragma once
#include <functional>

#include "engine/values/value.h"

namespace engine {

// What lies between two values of scripts, by the part of the way from 0 to 1. Points, angles, colours, rectangles and
// lists of numbers change in each of their numbers, and a text is written over the other. Throws for anything else.
std::function<Value(float part)> betweenValues(const Value& from, const Value& to);

}  // namespace engine
