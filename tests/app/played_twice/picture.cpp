/*
 * Turns the active nodes and playing sounds into lines of text and compares such lists. A picture
 * is gathered by walking down from the roots of the scenes, each line with the full path of its
 * node. The comparisons ignore the order of lines, as nodes may be created in another order.
 */
#include "picture.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

#include "engine/assets/audio_clip.h"
#include "engine/scenes/scenes.h"
#include "engine/sound/audio_source.h"
#include "engine/stage/animator.h"

namespace client {
namespace {

void add(const Node& node, const std::string& parent, Picture& picture) {
  // An inactive node hides its children too.
  if (!node.active()) return;
  // For example, 2.45 and 2.4499998 could be written as 2.5 and 2.4; moved up by 0.001, both give
  // 2.5.
  const glm::vec3 at = node.worldPosition() + 0.001f;  // so that no rounding hangs on the last digit
  const auto* animator = node.get<Animator>();
  const std::string path = parent + "/" + node.name;
  picture.push_back(
      fmt::format("{} at {:.1f} {:.1f} {:.1f} {}", path, at.x, at.y, at.z, animator ? animator->state() : ""));
  for (const auto& child : node.children()) add(*child, path, picture);
}

}  // namespace

Picture whatIsShown() {
  Picture picture;
  for (const auto& root : the<Scenes>().roots()) add(*root, "", picture);
  for (const auto* source : AudioSource::all()) {
    if (source->isPlaying()) picture.push_back(fmt::format("a sound of {} s", source->clip()->length()));
  }
  return picture;
}

std::string differences(Picture expected, Picture picture) {
  // set_difference needs sorted input. It also minds numbers: a line that is there twice instead
  // of once is listed once as too much.
  std::ranges::sort(expected);
  std::ranges::sort(picture);
  std::string text;
  auto list = [&](char sign, const Picture& those, const Picture& others) {
    Picture only;
    std::ranges::set_difference(those, others, std::back_inserter(only));
    for (const std::string& line : only) text += fmt::format("\n  {} {}", sign, line);
  };
  list('-', expected, picture);
  list('+', picture, expected);
  return text;
}

std::string whatIsOver(const Picture& expected, const Picture& picture) {
  std::string text;
  for (const std::string& line : picture) {
    // Unlike differences(), this accepts any number of copies of an expected line.
    if (std::ranges::count(expected, line) == 0) text += "\n  over: " + line;
  }
  return text;
}

}  // namespace client
