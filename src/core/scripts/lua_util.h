#pragma once
#include <string>
#include <string_view>

#include "core/scripts/tips.h"
#include "engine/objects/callback.h"
#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/texts/string_map.h"
#include "engine/values/value.h"

namespace engine {
class Slider;
class Sprite;
class Tween;
}  // namespace engine

namespace client {

// Windows, questions and small services with which client code and scripts help each other.
class LuaUtil : public OneOfAKind {
 public:
  // ---- notifications

  // For a notification from the scripts, which don't get it back.
  void SendNotification(const std::string& name, Value body, bool isNumber);
  void AddNotityListener(const std::string& name) { notifySet_.insert(name); }
  void RemoveNotityListener(const std::string& name) { notifySet_.erase(name); }
  void DispatchNotify(std::string_view name, const Value& data, const Value& data2, const Value& data3);

  // ---- windows of the scripts that client code opens

  using Answer = Callback<void()>;
  static void ShowTipsWindow(const Tips& tips);
  static void ShowNewBieTipsWindow(const std::string& content, const std::string& itemID, const std::string& title,
                                   const std::string& btnText, const Answer& clickOkBtnCallback);
  static void ShowCollectWindow(const std::string& robotId, int sec, const Answer& callback);

  // ---- questions to the scripts

  static bool canPutInto(const std::string& id);  // into the bag
  static bool IsCrossServer();

  // ---- small services for the scripts

  // The length in Chinese characters; two other characters count as one.
  static int GetLenthStr(const std::string& text);
  void OpenLog(bool isOpenLog);

  // Change a slider's value or a sprite's width evenly. The slider's tween shows its thumb meanwhile, and stays until
  // the scripts kill it.
  Tween& GetSliderTween(Slider& tempslider, float nowWith, float with, float time);
  Tween& GetTween(Sprite& spite, float nowWith, float with, float time);
  // Sets the value of the slider that was last given to `GetSliderTween`. `SetWith` sets the width of the sprite that
  // was last given to `GetTween`.
  void SetSlider(float value);
  void SetWith(float nowWith);

 private:
  StringSet notifySet_;  // outlives the scripts that filled it
  Ref<Slider> slider_;
  Ref<Sprite> sprite_;
  Ref<Node> reportObj_;  // shows the log inside the game
};
void describe(Class<LuaUtil> c);  // higher rooms add what they serve

}  // namespace client
