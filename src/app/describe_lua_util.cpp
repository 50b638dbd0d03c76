/*
 * Gives scripts a single class for small services from several places. Besides LuaUtil's own
 * methods it carries functions of MsgUtil and TextTweenDefine, and two helpers defined here that
 * reach the phone host through SDKInterface.
 */
#include "app/phone/sdk_interface.h"
#include "core/environment/runtime_environment.h"
#include "core/environment/sdk_platform.h"
#include "core/hub/app_facade.h"
#include "core/scripts/lua_util.h"
#include "core/texts/lan_util.h"
#include "core/texts/text_tween_define.h"
#include "engine/classes/class.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/widgets/sprite.h"
#include "net/msg_util.h"

namespace client {

namespace {

void CopyToClipboard(const std::string& text) {
  SDKInterface::Instance().copyToClipboard(text);
  AppFacade::Instance().SendNotification("GAME_OperateAlert", LanUtil::getValue(110570));  // "copied"
}

bool LoginSDK() {  // whether the platform has a login of its own
  // Without an SDK nothing is begun and userID keeps its value; the caller learns from false that
  // it must handle the login itself.
  if (the<SDKPlatform>().CUR_PLATFORM == SDKPlatformType::nosdk) return false;
  // Cleared before the login begins, so that the ID of an earlier user can't pass for the result
  // of this one.
  the<RuntimeEnvironment>().userID.clear();
  SDKInterface::Instance().Login();
  return true;
}

}  // namespace

void describe(Class<LuaUtil> c) {
  // What is added with classMethod needs no LuaUtil object; what is added with method works on the
  // one the script holds.
  c.constructor<>()
      .method<&LuaUtil::SendNotification>("SendNotification")
      .method<&LuaUtil::AddNotityListener>("AddNotityListener")
      .method<&LuaUtil::RemoveNotityListener>("RemoveNotityListener")
      .method<&LuaUtil::DispatchNotify>("DispatchNotify")
      .classMethod<[](const std::string& msgID) { the<MsgUtil>().removeEventListener(msgID); }>("RemoveMsgListener")
      .classMethod<&LuaUtil::GetLenthStr>("GetLenthStr")
      .classMethod<&TextTweenDefine::getSpriteType>("GetSpriteType")
      .classMethod<&CopyToClipboard>("CopyToClipboard")
      .classMethod<&LoginSDK>("LoginSDK")
      .method<&LuaUtil::OpenLog>("OpenLog")
      .method<&LuaUtil::GetSliderTween>("GetSliderTween")
      .method<&LuaUtil::GetTween>("GetTween")
      .method<&LuaUtil::SetSlider>("SetSlider")
      .method<&LuaUtil::SetWith>("SetWith");
}

}  // namespace client
