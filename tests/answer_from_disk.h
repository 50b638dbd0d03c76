#pragma once
#include <filesystem>

#include "engine/files/files.h"
#include "engine/urls/url.h"
#include "engine/urls/url_request.h"

// For `UrlTransport::script`: gives a file at once, so that it arrives in a frame that the test knows. While time is
// stepped, a disk that is slow for a moment would count as one that never answers.
inline void answerFromDisk(const engine::UrlRequest& request, engine::UrlAnswer& answer) {
  answer.done = true;
  if (const std::string file = engine::fileOfUrl(request.url()); std::filesystem::exists(file)) {
    answer.bytes = engine::readFile(file);
  } else {
    answer.error = "missing";
  }
}
