#pragma once
#include <string>

#include "engine/values/value.h"

namespace engine {

// Small values that outlive the process: numbers, texts and flags by name. What changed is written at the start of the
// next frame.
class Preferences : public Object {
 public:
  Preferences();

  bool has(const std::string& name) const { return values_.find(name); }
  Value get(const std::string& name, const Value& otherwise) const;
  // Throws for a value that can't be stored; none removes the entry.
  void set(const std::string& name, const Value& value);
  void clear();

  void beforeEnd() { save(); }

 private:
  void save();
  std::string file() const;

  Table values_;
  bool changed_ = false;
};
void describe(Class<Preferences> c);

}  // namespace engine
