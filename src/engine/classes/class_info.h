#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/value.h"

namespace engine {

struct ComponentType;

// What scripts and stored templates know of a class. Its `describe` function fills it in (see class.h).
struct ClassInfo {
  // How well an argument suits a parameter.
  enum Fit { no, forced, any, good, exact };

  // One way to call a function. The call may move values out of its arguments.
  struct Form {
    size_t parameters;
    Fit (*fit)(size_t parameter, const Value& argument);
    Value (*call)(Object* self, Value* arguments);
    std::string (*inWords)(size_t parameter);
  };
  static constexpr size_t mostParameters = 16;

  // What scripts reach under a name: a function when it has forms, a field when it has a getter, otherwise a constant.
  struct Member {
    std::string name;
    bool ofClass = false;  // reached without an object
    std::vector<Form> forms = {};
    Value (*get)(Object* self) = nullptr;
    void (*set)(Object* self, Value& value) = nullptr;  // null for a field that can only be read
    Value constant = {};

    // Calls the form that suits the `given` arguments best. `arguments` needs room for as many as the longest form
    // takes: those that were not given are none.
    Value call(Object* self, Value* arguments, size_t given) const;
    size_t parameters() const;  // how many its longest form takes
  };

  std::string name;
  ClassInfo& (*base)() = nullptr;
  bool (*isClassOf)(const Object& object) = nullptr;  // null for a class without objects
  const ComponentType* component = nullptr;
  Member constructor;
  std::deque<Member> members;  // a deque, as running scripts point at its members

  void add(Member member);  // a function takes over the forms that the base has under its name
  const Member* find(std::string_view member) const;  // also finds members of the base classes
  bool isA(const ClassInfo& other) const;

  // All described classes of the program, entered before it starts.
  using Source = ClassInfo& (*)();
  static bool enter(Source source);
  static const std::vector<Source>& all();
};

}  // namespace engine
