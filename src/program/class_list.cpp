#include "program/class_list.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "core/scripts/lua_binder.h"
#include "engine/classes/classes.h"

namespace client {
namespace {

using Member = ClassInfo::Member;

std::string argumentsOf(const Member& function) {
  std::vector<std::string> forms;
  for (auto& form : function.forms) {
    std::vector<std::string> kinds;
    for (size_t i = 0; i < form.parameters; ++i) kinds.push_back(form.inWords(i));
    std::string text = fmt::format("({})", fmt::join(kinds, ", "));
    if (std::find(forms.begin(), forms.end(), text) == forms.end()) forms.push_back(std::move(text));
  }
  return fmt::to_string(fmt::join(forms, " or "));
}

class ClassList {
 public:
  // Of a class that is no global, scripts reach what its objects have.
  void add(const ClassInfo& info, const std::string& name, bool isGlobal, const char* remark = "") {
    if (!added_.insert(&info).second) return;
    remark_ = remark;
    if (isGlobal && !info.constructor.forms.empty()) add(name, info.constructor);
    for (const ClassInfo* owner = &info; owner; owner = owner->base ? &owner->base() : nullptr) {
      for (const Member& member : owner->members) {
        const bool isHidden = info.find(member.name) != &member;
        if (!isHidden && (isGlobal || !member.ofClass)) add(name, member);
      }
    }
  }

  std::string text() const { return fmt::format("{}\n", fmt::join(lines_, "\n")); }

 private:
  void add(const std::string& owner, const Member& member) {
    if (!member.forms.empty()) {
      addLine(owner + (member.ofClass ? "." : ":") + member.name + argumentsOf(member));
    } else if (member.get) {
      addLine(owner + "." + member.name + (member.set ? "  can be written" : "  can only be read"));
    } else {
      addConstant(owner + "." + member.name, member.constant);
    }
  }

  void addConstant(const std::string& name, const Value& value) {
    if (value.kind() == Value::Kind::function) return addLine(name + "(…)");
    auto table = value.toTable();
    if (!table || table->empty()) return addLine(name + "  is " + value.inWords());
    for (auto& [key, entry] : *table) addConstant(name + "." + key, entry);
  }

  void addLine(const std::string& line) { lines_.insert(line + remark_); }

  std::set<const ClassInfo*> added_;
  std::set<std::string> lines_;
  const char* remark_ = "";
};

}  // namespace

std::string classList() {
  ClassList list;
  auto addGlobals = [&](const std::vector<LuaBinder::Binding>& bindings, const char* remark) {
    for (auto& [name, table] : bindings) {
      const ClassInfo* info = the<Classes>().find(name);
      if (info) list.add(*info, table ? fmt::format("{}.{}", table, name) : name, true, remark);
    }
  };
  addGlobals(the<LuaBinder>().immediate, "");
  addGlobals(the<LuaBinder>().deferred, "  [after the login]");
  for (ClassInfo::Source source : ClassInfo::all()) list.add(source(), source().name, false);
  return list.text();
}

}  // namespace client
