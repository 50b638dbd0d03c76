/*
 * Appends each message reported through DebugConfig::msgFun to one text, capped at 10,000 bytes,
 * and raises a version by which readers notice changes.
 */
#include "features/console/traffic_log.h"

#include <fmt/format.h>
#include <algorithm>
#include <iterator>

#include "engine/objects/services.h"
#include "engine/texts/split.h"
#include "net/debug_config.h"
#include "ui/texts/text_input.h"

namespace client {

void TrafficLog::listen(TextInput& filter) {
  filter_ = &filter;
  the<DebugConfig>().msgFun = DebugConfig::Listener::to<&TrafficLog::onMsg>(this);
}

void TrafficLog::onMsg(int32_t msgId, int32_t errorCode, std::string_view type, const std::string& ba) {
  // Ids are compared as whole texts: the filter "50001,50002" drops 50002 but not 5000.
  if (filter_ && std::ranges::count(split(filter_->getText(), ','), std::to_string(msgId)) > 0) return;
  text_ += fmt::format("{} {}:{}\n", type, msgId, errorCode);
  std::ranges::remove_copy(ba, std::back_inserter(text_), '-');
  text_ += '\n';
  constexpr size_t kept = 10'000;
  // Cuts the oldest bytes: at 10,050 the first 50 go, even in the middle of a line.
  if (text_.size() > kept) text_.erase(0, text_.size() - kept);
  ++version_;
}

}  // namespace client
