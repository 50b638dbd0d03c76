#pragma once

namespace client {

// What the walk flag of a grid cell says.
namespace MapNodeType {

constexpr int WALK_MIN_VALUE = 5;  // everything below blocks
constexpr int SWIMMING = 7;
constexpr int SAFE_AREA = 8;

constexpr bool isWalk(int flag) { return flag >= WALK_MIN_VALUE; }
constexpr bool isAlpha(int flag) { return flag == 6; }

}  // namespace MapNodeType
}  // namespace client
