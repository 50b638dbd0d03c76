#include "core/scripts/lua_util.h"
#include "core/texts/text_tween_define.h"
#include "engine/class.h"
#include "engine/tween/tween.h"
#include "engine/ui/slider.h"
#include "engine/ui/sprite.h"
#include "net/msg_util.h"

namespace client {

void describe(Class<LuaUtil> c) {
  c.constructor<>()
      .method<&LuaUtil::SendNotification>("SendNotification")
      .method<&LuaUtil::AddNotityListener>("AddNotityListener")
      .method<&LuaUtil::RemoveNotityListener>("RemoveNotityListener")
      .method<&LuaUtil::DispatchNotify>("DispatchNotify")
      .classMethod<[](const std::string& msgID) { the<MsgUtil>().removeEventListener(msgID); }>("RemoveMsgListener")
      .classMethod<&LuaUtil::GetLenthStr>("GetLenthStr")
      .classMethod<&TextTweenDefine::getSpriteType>("GetSpriteType")
      .method<&LuaUtil::OpenLog>("OpenLog")
      .method<&LuaUtil::GetSliderTween>("GetSliderTween")
      .method<&LuaUtil::GetTween>("GetTween")
      .method<&LuaUtil::SetSlider>("SetSlider")
      .method<&LuaUtil::SetWith>("SetWith");
}

}  // namespace client
