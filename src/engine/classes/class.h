#pragma once
#include "engine/classes/class_form.h"
#include "engine/classes/class_info.h"
#include "engine/objects/class_name.h"
#include "engine/values/function.h"

namespace engine {

template <class T>
class Class;
class Component;
template <class T>
const ComponentType& componentType();  // component.h

// The description of a class, made at first use by the function `describe` that stands beside the class.
template <class T>
ClassInfo& classInfo() {
  static ClassInfo info = [] {
    ClassInfo made;
    describe(Class<T>(made));
    return made;
  }();
  return info;
}

// Describes a class, once for the scripts, the stored templates and the tests:
//
//   void describe(Class<Button> c) {
//     c.base<Widget>()
//         .field<&Button::labelText>("labelText")
//         .property<&Button::width, &Button::setWidth>("width")
//         .method<&Button::setEffect>("setEffect");
//   }
//
// A function may have several forms: the one that suits the arguments best is called. Instead of a method, a function
// or lambda that gets the object first will do. Members that are lists or maps are live (values/live_table.h).
template <class T>
class Class {
 public:
  explicit Class(ClassInfo& info) : info_(info) {
    info_.name = className(typeid(T));
    info_.constructor.name = "New";
    info_.constructor.ofClass = true;
    if constexpr (hasObjects) {
      info_.isClassOf = [](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; };
    }
    if constexpr (std::derived_from<T, Component> && std::default_initializable<T>) {
      info_.component = &componentType<T>();
    }
  }

  template <class B>
  requires std::derived_from<T, B> Class& base() {
    (void)entered;  // a static member exists only where something names it
    info_.base = &classInfo<B>;
    return *this;
  }

  // The constructor, `New` for the scripts. It makes an object that lives as long as somebody holds it …
  template <class... Arguments>
  Class& constructor() {
    return maker<&make<Arguments...>>();
  }
  // … or, by functions that return a new object, one that somebody else owns.
  template <auto... makers>
  Class& maker() {
    (info_.constructor.forms.push_back(formOf<makers>()), ...);
    return *this;
  }

  template <auto... forms>
  Class& method(const char* name) {
    return add({.name = name, .ofClass = !hasObjects, .forms = {methodFormOf<T, forms>()...}});
  }
  template <auto member>
  Class& field(const char* name) {
    using Type = std::remove_reference_t<decltype(selfOf<T>(nullptr).*member)>;
    static_assert(!std::derived_from<std::remove_pointer_t<Type>, Record>, "a record is held by shared_ptr");
    ClassInfo::Member described{.name = name, .ofClass = !hasObjects};
    described.get = &memberOf<&readOf<T, member>>;
    if constexpr (!std::is_const_v<Type>) {
      described.set = [](Object* self, Value& value) { selfOf<T>(self).*member = argumentFor<Type>(value); };
    }
    return add(std::move(described));
  }
  template <auto getter, auto setter = nullptr>
  Class& property(const char* name) {
    ClassInfo::Member described{.name = name, .ofClass = !hasObjects};
    described.get = &memberOf<&readOf<T, getter>>;
    if constexpr (!std::is_null_pointer_v<decltype(setter)>) {
      described.set = [](Object* self, Value& value) { methodFormOf<T, setter>().call(self, &value); };
    }
    return add(std::move(described));
  }

  // Functions and properties that scripts reach through the class, without an object.
  template <auto... forms>
  Class& classMethod(const char* name) {
    return add({.name = name, .ofClass = true, .forms = {formOf<forms>()...}});
  }
  template <auto getter, auto setter = nullptr>
  Class& classProperty(const char* name) {
    ClassInfo::Member described{.name = name, .ofClass = true};
    described.get = &memberOf<&readOfClass<getter>>;
    if constexpr (!std::is_null_pointer_v<decltype(setter)>) {
      described.set = [](Object*, Value& value) { formOf<setter>().call(nullptr, &value); };
    }
    return add(std::move(described));
  }
  // The constants of an enumeration by name, in a table.
  template <class Enum>
  Class& enumeration(const char* name) {
    Table constants;
    for (auto& each : enumConstants<Enum>()) constants[each.name] = each.number;
    return constant(name, readOnly(std::move(constants)));
  }
  Class& constant(const char* name, Value value) {
    return add({.name = name, .ofClass = true, .constant = std::move(value)});
  }

 private:
  static constexpr bool hasObjects = std::derived_from<T, Object>;

  template <class... Arguments>
  static auto make(Arguments... arguments) {
    static_assert(!hasObjects || std::derived_from<T, Shared>, "what scripts make is Shared, or a Record");
    if constexpr (hasObjects) return std::make_shared<T>(std::move(arguments)...);
  }
  Class& add(ClassInfo::Member member) {
    (void)entered;  // as above
    info_.add(std::move(member));
    return *this;
  }

  // Describing a class is enough for its objects to be known wherever they show up.
  static inline const bool entered = ClassInfo::enter(&classInfo<T>);

  ClassInfo& info_;
};

}  // namespace engine
