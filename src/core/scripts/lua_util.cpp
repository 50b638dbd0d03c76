#include "core/scripts/lua_util.h"

#include "core/environment/runtime_environment.h"
#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/behaviour_delegate.h"
#include "core/scripts/lua_manager.h"
#include "core/scripts/scripts.h"
#include "core/scripts/win_param.h"
#include "core/texts/text_tween_define.h"
#include "engine/classes/class.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "engine/texts/number_text.h"
#include "engine/texts/utf8.h"
#include "engine/to_int.h"
#include "engine/tween/tweens.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/widgets/sprite.h"

namespace client {
namespace {

void openWindow(const std::string& name, const Table& data) {
  auto param = std::make_shared<WinParam>(name, 1);
  if (auto table = param->GetTable()) {
    for (auto& [key, value] : data) table->set(key, value);
  }
  AppFacade::Instance().SendNotification(NotiConst::MENU_OPEN, param);
}

}  // namespace

// ---- notifications

void LuaUtil::SendNotification(const std::string& name, Value body, bool isNumber) {
  if (isNumber) {
    if (auto number = numberIn<int32_t>(body.toText().value_or(""))) body = *number;
  }
  AppFacade::Instance().SendNotificationByLua(name, std::move(body));
}

void LuaUtil::DispatchNotify(std::string_view name, const Value& data, const Value& data2, const Value& data3) {
  auto& scripts = the<LuaManager>();
  if (!scripts.isRunning() || !notifySet_.contains(name)) return;
  if (!scripts.CallFunction("GDispatchNotifyToLua", {name, data, data2, data3})) {
    the<ScriptLog>().error("获取GDispatchNotifyToLua函数失败");
  }
}

// ---- windows

void LuaUtil::ShowTipsWindow(const Tips& tips) {
  auto given = [](const std::string& text) { return text.empty() ? Value() : Value(text); };
  openWindow(tips.isReconnectionTips ? "ReconnectionTipsWindow" : "TipsWindow",
             {{"content", tips.content},
              {"title", given(tips.title)},
              {"btnText", given(tips.btnText)},
              {"style", tips.style},
              {"callback", tips.callback},
              {"isCenter", tips.isCenter},
              {"showCloseBtn", tips.showCloseBtn},
              {"clickNoCallBack", tips.clickNoCallBack},
              {"btnNoText", given(tips.btnNoText)}});
}

void LuaUtil::ShowNewBieTipsWindow(const std::string& content, const std::string& itemID, const std::string& title,
                                   const std::string& btnText, const Answer& clickOkBtnCallback) {
  openWindow("NewBieTipsWindow", {{"content", content},
                                  {"itemID", itemID},
                                  {"title", title},
                                  {"btnText", btnText},
                                  {"callback", clickOkBtnCallback}});
}

void LuaUtil::ShowCollectWindow(const std::string& robotId, int sec, const Answer& callback) {
  AppFacade::Instance().SendNotification("ShowCollect",
                                         Table{{"totalSec", sec}, {"callBack", callback}, {"robotId", robotId}});
}

// ---- questions

bool LuaUtil::canPutInto(const std::string& id) {
  constexpr const char* alwaysFits = "207000001";
  return id == alwaysFits || Scripts::ask("PackData.GetLeftCountById", {id}).toInteger().value_or(0) > 0;
}

bool LuaUtil::IsCrossServer() { return Scripts::ask<bool>("MapManager.IsCrossServer"); }

// ---- small services

int LuaUtil::GetLenthStr(const std::string& text) {
  int halves = 0;
  for (char32_t character : toCharacters(text)) halves += character > 0x4E00 && character < 0x9FBB ? 2 : 1;
  return halves / 2;
}

Tween& LuaUtil::GetSliderTween(Slider& tempslider, float nowWith, float with, float time) {
  slider_ = &tempslider;
  Ref<Node> effect = tempslider.thumb && tempslider.thumb->get<BehaviourDelegate>() ? tempslider.thumb : nullptr;
  if (effect) effect->setActive(true);
  return the<Tweens>()
      .value(nowWith, with, time, Callback<void(float)>::to<&Slider::setValue>(&tempslider))
      .of(&tempslider)
      .with(Ease::linear)
      .stayWhenComplete()
      .whenKilled([effect] {
        if (effect) effect->setActive(false);
      });
}

void LuaUtil::SetSlider(float value) {
  if (slider_) slider_->setValue(value);
}

Tween& LuaUtil::GetTween(Sprite& spite, float nowWith, float with, float time) {
  sprite_ = &spite;
  auto setWidth = [&spite](float width) { spite.setWidth(toInt(width)); };
  return the<Tweens>().value(nowWith, with, time, {&spite, setWidth}).of(&spite).with(Ease::linear);
}

void LuaUtil::SetWith(float nowWith) {
  if (sprite_) sprite_->setWidth(toInt(nowWith));
}

void LuaUtil::OpenLog(bool isOpenLog) {
  the<Log>().enabled = isOpenLog;
  if (!reportObj_) reportObj_ = the<Scenes>().find("Reporter");
  if (!reportObj_) return;
  the<RuntimeEnvironment>().isDebug = isOpenLog;
  if (isOpenLog) {
    for (size_t i = 0; i < reportObj_->components().size(); ++i) reportObj_->components()[i]->setEnabled(true);
  }
  reportObj_->setActive(isOpenLog);
}

void describe(Class<LuaUtil> c) {
  c.constructor<>()
      .method<&LuaUtil::SendNotification>("SendNotification")
      .method<&LuaUtil::AddNotityListener>("AddNotityListener")
      .method<&LuaUtil::RemoveNotityListener>("RemoveNotityListener")
      .method<&LuaUtil::DispatchNotify>("DispatchNotify")
      .classMethod<&LuaUtil::GetLenthStr>("GetLenthStr")
      .classMethod<&TextTweenDefine::getSpriteType>("GetSpriteType")
      .method<&LuaUtil::OpenLog>("OpenLog")
      .method<&LuaUtil::GetSliderTween>("GetSliderTween")
      .method<&LuaUtil::GetTween>("GetTween")
      .method<&LuaUtil::SetSlider>("SetSlider")
      .method<&LuaUtil::SetWith>("SetWith");
}

}  // namespace client
