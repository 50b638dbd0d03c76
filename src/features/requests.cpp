#include "features/requests.h"

#include <cmath>
#include <stdexcept>

#include "core/hub/app_facade.h"
#include "core/hub/noti_const.h"
#include "core/scripts/win_param.h"
#include "core/util.h"
#include "engine/log.h"
#include "engine/texts/lower_case.h"
#include "engine/texts/number_text.h"
#include "paths/math_util.h"

namespace client {
namespace {

template <class T>
T ofKind(const std::optional<T>& converted, const Value& value, const char* kind) {
  if (!converted) throw std::invalid_argument(fmt::format("{} is no {}", value.inWords(), kind));
  return *converted;
}

template <class Integer>
Integer wholeValue(const Value& value) {
  const double* number = value.get<double>();
  const bool isWhole = number ? std::trunc(*number) == *number : !value.get<std::string>();
  return ofKind(isWhole ? value.to<Integer>() : std::nullopt, value, Conversion<Integer>::name);
}

template <class Integer>
Integer wholeText(const Value& value) {
  if (value.get<double>()) return wholeValue<Integer>(value);  // the text of a large one has an exponent
  return ofKind(numberIn<Integer>(value.toText().value_or("")), value, Conversion<Integer>::name);
}

}  // namespace

int Body::integerText() const { return wholeText<int>(value_); }
int64_t Body::longText() const { return wholeText<int64_t>(value_); }
bool Body::flagText() const { return Value(lowerCase(value_.toText().value_or(""))).as<bool>(); }

int Body::integer() const { return wholeValue<int>(value_); }
int64_t Body::longInteger() const { return wholeValue<int64_t>(value_); }
bool Body::flag() const { return ofKind(isText() ? std::nullopt : value_.toFlag(), value_, "flag"); }
std::string Body::text() const { return ofKind(isText() ? value_.toText() : std::nullopt, value_, "text"); }

glm::vec2 Body::point() const {
  const auto point = value_.as<glm::vec2>();
  return ofKind(MathUtil::isFinite(point) ? std::optional(point) : std::nullopt, value_, "finite point");
}

int Body::number() const { return Util::Int(value_); }

Body Body::operator[](int index) const { return present(value_[size_t(index)], std::to_string(index + 1)); }
Body Body::operator[](const char* key) const { return present(value_[key], key); }

Body Body::present(Value entry, std::string_view name) const {
  if (entry.isNone()) throw std::invalid_argument(fmt::format("{} has no entry {}", value_.inWords(), name));
  return entry;
}

void withInput(std::string_view place, const Callback<void()>& work) {
  try {
    work();
  } catch (const std::invalid_argument& failure) {
    logError("{}: {}", place, failure.what());
  }
}

// ---- what handlers do with the answers

void openWindow(const char* name, int tab, Value data) {
  AppFacade::Instance().SendNotification(NotiConst::MENU_OPEN,
                                         std::make_shared<WinParam>(name, tab, WinParam::ACTION_OPEN, std::move(data)));
}

void closeWindow(const char* name, int tab) {
  AppFacade::Instance().SendNotification(NotiConst::MENU_OPEN,
                                         std::make_shared<WinParam>(name, tab, WinParam::ACTION_CLOSE));
}

}  // namespace client
