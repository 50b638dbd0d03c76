#include "engine/classes/class_info.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace engine {
namespace {

// The number of arguments counts most, then the one that suits worst, then the others. Below 0: can't be called.
int rank(const ClassInfo::Form& form, const Value* arguments, size_t given) {
  int worst = ClassInfo::exact, sum = 0;
  for (size_t i = 0; i < form.parameters; ++i) {
    int fit = form.fit(i, arguments[i]);
    if (fit == ClassInfo::no) return -1;
    worst = std::min(worst, fit);
    sum += fit;
  }
  int surplus = std::abs(int(form.parameters) - int(given));
  return sum + 100 * (worst + 10 * (100 - surplus));
}

// How many arguments a form must take: those beyond the longest form are ignored, and so is none at the end.
size_t needed(const Value* arguments, size_t given, size_t longest) {
  size_t count = std::min(given, longest);
  while (count > 0 && arguments[count - 1].isNone()) --count;
  return count;
}

std::vector<ClassInfo::Source>& sources() {
  static std::vector<ClassInfo::Source> all;
  return all;
}

}  // namespace

bool ClassInfo::enter(Source source) {
  sources().push_back(source);
  return true;
}

const std::vector<ClassInfo::Source>& ClassInfo::all() { return sources(); }

void ClassInfo::add(Member member) {
  const Member* inherited = base && !member.forms.empty() ? base().find(member.name) : nullptr;
  if (inherited && inherited->ofClass == member.ofClass) {
    member.forms.insert(member.forms.end(), inherited->forms.begin(), inherited->forms.end());
  }
  members.push_back(std::move(member));
}

Value ClassInfo::Member::call(Object* self, Value* arguments, size_t given) const {
  if (forms.size() == 1) return forms[0].call(self, arguments);
  const Form* best = nullptr;
  int highest = -1;
  size_t least = needed(arguments, given, parameters());
  for (auto& form : forms) {
    if (form.parameters < least) continue;
    int its = rank(form, arguments, given);
    if (its > highest) highest = its, best = &form;
  }
  if (best) return best->call(self, arguments);
  std::string list;
  for (size_t i = 0; i < std::min(given, parameters()); ++i) list += (i ? ", " : "") + arguments[i].inWords();
  throw std::invalid_argument(fmt::format("none of its forms takes ({})", list));
}

size_t ClassInfo::Member::parameters() const {
  size_t most = 0;
  for (auto& form : forms) most = std::max(most, form.parameters);
  return most;
}

const ClassInfo::Member* ClassInfo::find(std::string_view member) const {
  for (auto& each : members) {
    if (each.name == member) return &each;
  }
  return base ? base().find(member) : nullptr;
}

bool ClassInfo::isA(const ClassInfo& other) const { return this == &other || (base && base().isA(other)); }

}  // namespace engine
