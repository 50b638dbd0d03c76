#include "audio/voice/voice_set_util.h"

#include <array>
#include <stdexcept>
#include <utility>

#include "engine/classes/class.h"
#include "records/role/setting_data.h"
#include "ui/buttons/check_box.h"

namespace client {
namespace {

// The names of the options, each at the number of its bit.
constexpr auto voiceOptionNames = []<size_t... bit>(std::index_sequence<bit...>) {
  return std::array{enumName<VoiceSetItemEnum(1 << bit)>()...};
}
(std::make_index_sequence<19>());

int32_t voiceOptionNamed(std::string_view name) {
  for (size_t bit = 0; bit < voiceOptionNames.size(); ++bit) {
    if (!name.empty() && voiceOptionNames[bit] == name) return 1 << bit;
  }
  throw std::invalid_argument("no option of the chat is named \"" + std::string(name) + "\"");
}

int32_t voiceOptions(const Value& pos) {
  auto* name = pos.get<std::string>();
  return name ? voiceOptionNamed(*name) : pos.as<int32_t>();
}

}  // namespace

bool VoiceSetUtil::GetValue(VoiceSetItemEnum item) { return the<SettingData>().chatInfo & int32_t(item); }
bool VoiceSetUtil::GetValueByStr(std::string_view name) { return the<SettingData>().chatInfo & voiceOptionNamed(name); }

void VoiceSetUtil::SetValue(std::string_view name, const Value& dict) {
  auto* box = dict[name].as<CheckBox*>();
  if (!box) return;
  int32_t& options = the<SettingData>().chatInfo;
  options = box->Selected() ? addTick(options, name) : subTick(options, name);
}

bool VoiceSetUtil::getTick(int32_t chat_info, const Value& pos) { return chat_info & voiceOptions(pos); }
int32_t VoiceSetUtil::addTick(int32_t chat_info, const Value& pos) { return chat_info | voiceOptions(pos); }
int32_t VoiceSetUtil::subTick(int32_t chat_info, const Value& pos) { return chat_info & ~voiceOptions(pos); }

void describe(Class<VoiceSetUtil> c) {
  c.field<&VoiceSetUtil::isOneOnClick>("isOneOnClick")
      .classMethod<[](const Value& obj) { return VoiceSetUtil::getTick(the<SettingData>().chatInfo, obj); }>("GetValue")
      .classMethod<&VoiceSetUtil::GetValueByStr>("GetValueByStr")
      .classMethod<&VoiceSetUtil::SetValue>("SetValue")
      .classMethod<&VoiceSetUtil::getTick>("getTick")
      .classMethod<&VoiceSetUtil::addTick>("addTick")
      .classMethod<&VoiceSetUtil::subTick>("subTick");
}

}  // namespace client
