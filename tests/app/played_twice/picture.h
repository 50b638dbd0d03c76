#pragma once
#include <string>
#include <vector>

namespace client {

// What a player sees and hears: a line for each active node with its place and its clip, and for each sound.
using Picture = std::vector<std::string>;
Picture whatIsShown();

// "- line" for what `picture` lacks, "+ line" for what it has too much; empty when both are alike.
std::string differences(Picture expected, Picture picture);
// "over: line" for what is still, or only now, shown in `picture`.
std::string whatIsOver(const Picture& expected, const Picture& picture);

}  // namespace client
