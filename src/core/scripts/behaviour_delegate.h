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

  // Made at the node's creation or, when the scripts start later, at their start. Null while it is being made.
  std::shared_ptr<ScriptTable> mObject();

  void onCreate() override { tell(Event::create); }
  void onStart() override;
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  enum class Event { create = 1, start = 2, enable = 4, disable = 8, destroy = 16 };
  void tell(Event event);
  void tellLast(Event event);
  void tellAll();
  void call(Event event);
  bool hasObject() const { return object_ && !object_->ended(); }

  std::shared_ptr<ScriptTable> object_;
  bool isMaking_ = false;
  bool isTold_ = false;      // whether the object has heard of the node's creation
  bool isCreating_ = false;  // it is hearing of that; whether the node is on, it hears next
  bool isStarted_ = false;   // whether the node has
  int scripts_ = 0;          // which of their starts we know of
};
void describe(Class<BehaviourDelegate> c);

}  // namespace client
