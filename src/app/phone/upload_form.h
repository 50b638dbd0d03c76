#pragma once
#include <string>
#include <vector>

#include "engine/urls/url_request.h"

namespace client {

// The secret that upload signatures are made with, shared with the center server, which takes no upload without one. It
// comes from the settings.
struct SigningSalt {
  std::string text;
};

// A player's file with what the center server wants to know about it.
std::vector<FormPart> uploadForm(std::string bytes, const std::string& saveName);

}  // namespace client
