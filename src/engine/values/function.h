#pragma once
#include <array>
#include <span>

#include "engine/log.h"
#include "engine/objects/callback.h"
#include "engine/values/value.h"

namespace engine {

// A function as a value: one of the scripts, or a callback that they may call. Converts to any callback, and a callback
// converts to it.
class Function : public Shared {
 public:
  virtual Value::List call(std::span<const Value> arguments) = 0;  // throws what the function throws

  // What a callback gets that calls this function. An error of the function is logged here, and so is a result of the
  // wrong kind: like a missing result, both give the callback an empty one.
  struct Result {
    Value value;
    template <class T>
    operator T() const {
      T result{};
      if (!value.isNone()) guarded("A function's result", [&] { result = value.as<T>(); });
      return result;
    }
  };
  template <class... Arguments>
  Result operator()(Arguments&&... arguments) {
    const std::array<Value, sizeof...(Arguments)> values{Value(std::forward<Arguments>(arguments))...};
    Value::List results;
    guarded("A function of the scripts", [&] { results = call(values); });
    return {results.empty() ? Value() : std::move(results.front())};
  }
};

template <class Signature>
class CallbackFunction;

template <class R, class... Arguments>
class CallbackFunction<R(Arguments...)> : public Function {
 public:
  explicit CallbackFunction(Callback<R(Arguments...)> callback) : callback(std::move(callback)) {}

  Value::List call(std::span<const Value> given) override {
    return call(given, std::index_sequence_for<Arguments...>());
  }

  const Callback<R(Arguments...)> callback;

 private:
  template <size_t... I>
  Value::List call(std::span<const Value> given, std::index_sequence<I...>) {
    auto argument = [&](size_t i) { return i < given.size() ? given[i] : Value(); };
    if constexpr (std::is_void_v<R>) {
      callback(argument(I).template as<std::decay_t<Arguments>>()...);
      return {};
    } else {
      return {Value(callback(argument(I).template as<std::decay_t<Arguments>>()...))};
    }
  }
};

template <class Signature>
struct Conversion<Callback<Signature>> {
  static constexpr auto name = "function";
  static std::optional<Callback<Signature>> from(const Value& value) {
    if (value.isNone()) return Callback<Signature>();
    auto function = value.share<Function>();
    if (!function) return {};
    if (auto* own = dynamic_cast<CallbackFunction<Signature>*>(function.get())) return own->callback;
    return Callback<Signature>(function.get(), function);
  }
  static Value to(const Callback<Signature>& callback) {
    if (!callback.alive()) return {};
    if (auto* function = dynamic_cast<Function*>(callback.target().get())) return share(function);
    return std::make_shared<CallbackFunction<Signature>>(callback);
  }
};

}  // namespace engine
