#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scenes/component.h"
#include "engine/values/value.h"

namespace client {

// Lets an object of the scripts take part in the life of a node.
class BehaviourDelegate : public Component {
 public:
  std::string DelegatType;  // the scripts' class, by dotted name
  // Further entries of the object: their names and, at the same positions, their values.
  std::vector<std::string> Keys;
  std::vector<std::string> Values;

  std::shared_ptr<ScriptTable> mObject();  // made when it is first needed and the scripts run

  void onCreate() override { tell(Event::create); }
  void onStart() override { tell(Event::start); }
  void onEnable() override { tell(Event::enable); }
  void onDisable() override { tell(Event::disable); }
  void onDestroy() override;

 private:
  enum class Event { create = 1, start = 2, enable = 4, disable = 8, destroy = 16 };
  void tell(Event event);

  std::shared_ptr<ScriptTable> object_;
  bool isCreated_ = false;  // whether the object has been told of the node's creation
};
void describe(Class<BehaviourDelegate> c);

}  // namespace client
