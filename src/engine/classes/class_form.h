/*
 * Turns C++ functions and members into plain function pointers that work on `Value`, with the
 * types settled at compile time. `formOf` and `methodFormOf` take the parameter types from a
 * signature and make a `ClassInfo::Form` of them: `fit` rates an argument, `inWords` names a
 * parameter, and `call` converts the arguments with `argumentFor`, invokes the function and wraps
 * its result with `valueOf`. Members are read by `memberOf` through `readOf` or `readOfClass`, and
 * lists and maps among them can come out live.
 */
#pragma once
#include <cmath>
#include <concepts>
#include <functional>
#include <stdexcept>
#include <type_traits>
#include <utility>

#include "engine/classes/class_info.h"
#include "engine/objects/services.h"
#include "engine/values/live_table.h"

namespace engine {

// How class.h makes a C++ function callable with values.

template <class T>
ClassInfo::Fit fitFor(const Value& value) {
  using enum ClassInfo::Fit;
  using Kind = Value::Kind;
  Kind kind = value.kind();
  if constexpr (std::same_as<T, Value>) {
    return any;
  } else if constexpr (std::same_as<T, std::string_view>) {
    return fitFor<std::string>(value);
  } else if constexpr (std::derived_from<T, Object>) {  // by reference
    return value.get<T>() ? exact : no;
  } else if constexpr (std::same_as<T, bool>) {
    return kind == Kind::flag ? exact : value.to<T>() ? forced : no;
  } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
    if (!value.to<T>()) return no;
    if (kind == Kind::text) return forced;
    // For a script 10 / 2 is 5.0: that counts as whole.
    auto* number = value.get<double>();
    // 5.0 is exact for an int and good for a double; 2.5 is exact for a double and forced for an
    // int. A number that is not held as a double counts as whole.
    bool whole = !number || std::trunc(*number) == *number;
    if (std::floating_point<T>) return whole ? good : exact;
    return whole ? exact : forced;
  } else {
    // None is accepted here without asking `to`, but never as exact.
    if (kind == Kind::none) return good;
    if (std::same_as<T, std::string> && kind != Kind::text) return value.to<T>() ? forced : no;
    return value.to<T>() ? exact : no;
  }
}

template <class T>
std::string parameterInWords() {
  if constexpr (std::same_as<T, Value>) {
    return "anything";
  } else if constexpr (std::same_as<T, std::string_view>) {
    return nameInWords<std::string>();
  } else if constexpr (requires(T optional) { optional.has_value(); }) {
    return parameterInWords<typename T::value_type>() + " or nil";
  } else {
    return nameInWords<T>();
  }
}

// Convert each argument only once, as the last branch moves the content out of `value`. A result
// may also point into `value`, which therefore has to outlive the call.
template <class Parameter>
decltype(auto) argumentFor(Value& value) {
  using T = std::decay_t<Parameter>;
  if constexpr (std::is_lvalue_reference_v<Parameter> && std::derived_from<T, Object>) {
    if (T* object = value.as<T*>()) return static_cast<T&>(*object);
    throw std::invalid_argument("none is no " + nameInWords<T>());
  } else if constexpr (std::same_as<T, std::string_view>) {
    // Converted in place, because the view needs a string that stays: a view of a temporary would
    // dangle.
    if (!value.get<std::string>()) value = value.as<std::string>();
    return std::string_view(*value.get<std::string>());
  } else {
    return std::move(value).as<T>();
  }
}

// The cast is unchecked, so `self` has to be a T already. For a class without objects `self` is
// ignored and may be null: the one service is used instead.
template <class T>
T& selfOf(Object* self) {
  if constexpr (std::derived_from<T, Object>) {
    return static_cast<T&>(*self);
  } else {
    static_assert(std::derived_from<T, OneOfAKind>, "a described class is an Object, a Record or OneOfAKind");
    return the<T>();
  }
}

template <class Result>
Value valueOf(Result&& result) {
  using T = std::decay_t<Result>;
  if constexpr (std::derived_from<T, Object>) {
    return Value(&result);
  } else if constexpr (CanBeLive<T> && !std::convertible_to<Result, Value>) {  // like a map with numbers as keys
    // The closure owns the copy, so the live value stays usable after `result` has gone.
    return Live<T>::of([copy = std::make_shared<T>(std::forward<Result>(result))] { return copy.get(); });
  } else {
    return Value(std::forward<Result>(result));
  }
}

// A member as a value, given by `read(self)`. A list or map is live when `read` returns a reference that others may
// change.
template <auto read>
Value memberOf(Object* self) {
  using Result = decltype(read(self));
  using T = std::remove_reference_t<Result>;
  if constexpr (std::is_lvalue_reference_v<Result> && !std::is_const_v<T> && CanBeLive<T>) {
    // The closure asks `owner` before it reads through `self`, and gives null when the owner is
    // none. A null `self` is no lost owner: it belongs to a class without objects, so the member
    // is still read.
    return Live<T>::of([self, owner = Value(self)] { return self && owner.isNone() ? nullptr : &read(self); });
  } else {
    return valueOf(read(self));
  }
}
// `decltype(auto)` keeps a reference a reference, by which `memberOf` tells a member that can be
// live from a computed result. `std::invoke` takes data members, methods and lambdas alike.
template <class Self, auto member>
decltype(auto) readOf(Object* self) {
  return std::invoke(member, selfOf<Self>(self));
}
template <auto getter>
decltype(auto) readOfClass(Object*) {
  return getter();
}

template <class... Parameters>
struct FormWith {
  // `Self` is the class whose method `function` is, or void when it needs no object.
  template <auto function, class Self>
  static Value call(Object* self, Value* arguments) {
    // `Parameters` and `I` expand together, so `arguments[0]` goes to the first parameter,
    // `arguments[1]` to the second. The array has to hold at least as many values as there are
    // parameters.
    return [&]<size_t... I>(std::index_sequence<I...>)->Value {
      // Returns references as they are, so that `valueOf` gets the object itself and not a copy.
      auto run = [&]() -> decltype(auto) {
        if constexpr (std::is_void_v<Self>) {
          return std::invoke(function, argumentFor<Parameters>(arguments[I])...);
        } else {
          return std::invoke(function, selfOf<Self>(self), argumentFor<Parameters>(arguments[I])...);
        }
      };
      if constexpr (std::is_void_v<decltype(run())>) {
        run();
        return {};
      } else {
        return valueOf(run());
      }
    }
    (std::index_sequence_for<Parameters...>());
  }
  static ClassInfo::Fit fit(size_t parameter, const Value& argument) {
    using Fit = ClassInfo::Fit (*)(const Value&);
    // The nullptr at the end keeps the array from having no elements when there are no parameters.
    // `parameter` has to be less than their number.
    static constexpr Fit each[] = {&fitFor<std::decay_t<Parameters>>..., nullptr};
    return each[parameter](argument);
  }
  static std::string inWords(size_t parameter) {
    using Words = std::string (*)();
    static constexpr Words each[] = {&parameterInWords<std::decay_t<Parameters>>..., nullptr};
    return each[parameter]();
  }
  template <auto function, class Self>
  static constexpr ClassInfo::Form form() {
    static_assert(sizeof...(Parameters) <= ClassInfo::mostParameters);
    return {sizeof...(Parameters), &fit, &call<function, Self>, &inWords};
  }
};

// These overloads have no bodies because nothing calls them: `decltype` only reads the parameter
// types off their return type.
template <class R, class... P>
FormWith<P...> formWith(R (*)(P...));
template <class R, class T, class... P>
FormWith<P...> formWith(R (T::*)(P...));
template <class R, class T, class... P>
FormWith<P...> formWith(R (T::*)(P...) const);
// Leaves the first parameter out, as it is the object: a function that takes (Button&, int) gives
// FormWith<int>.
template <class R, class Self, class... P>
FormWith<P...> formWithSelf(R (*)(Self, P...));

// A function that gets no object.
template <auto function>
constexpr ClassInfo::Form formOf() {
  // The plus turns a lambda without captures into a function pointer, from which the parameters
  // can be deduced.
  return decltype(formWith(+function))::template form<function, void>();
}
// A method, or a function that gets the object first.
template <class Self, auto function>
constexpr ClassInfo::Form methodFormOf() {
  if constexpr (std::is_member_function_pointer_v<decltype(function)>) {
    return decltype(formWith(function))::template form<function, Self>();
  } else {
    return decltype(formWithSelf(+function))::template form<function, Self>();
  }
}

}  // namespace engine
