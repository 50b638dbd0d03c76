#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/objects/object.h"

namespace client {

class TextInput;

// The last frames that were sent and received, as hexadecimal text: the<TrafficLog>(). They hold login tokens, so they
// stay in memory and never reach the client's log. Closing the console doesn't stop the recording.
class TrafficLog : public Object {
 public:
  // While the input `filter` exists, messages whose ids it lists, with commas between, are left out.
  void listen(TextInput& filter);
  void clear() { text_.clear(), ++version_; }

  const std::string& text() const { return text_; }
  int64_t version() const { return version_; }  // changes with the text

 private:
  void onMsg(int32_t msgId, int32_t errorCode, std::string_view type, const std::string& ba);

  Ref<TextInput> filter_;
  std::string text_;
  int64_t version_ = 0;
};

}  // namespace client
