#include "engine/script/script_classes.h"

#include <algorithm>

#include "engine/classes/class_info.h"
#include "engine/script/script_stack.h"

namespace engine {
namespace {

using Member = ClassInfo::Member;

// The arguments of a call, with room for all parameters of the function.
class Arguments {
 public:
  Arguments(lua_State* state, int first, size_t parameters) {
    int last = lua_gettop(state);
    for (int index = first; count_ < parameters; ++index, ++count_) {
      new (all() + count_) Value(index <= last ? valueAt(state, index) : Value());
    }
    given = size_t(last - first + 1);
  }
  ~Arguments() { std::destroy_n(all(), count_); }
  Value* all() { return reinterpret_cast<Value*>(room_); }

  size_t given;

 private:
  alignas(Value) std::byte room_[ClassInfo::mostParameters * sizeof(Value)];
  size_t count_ = 0;
};

Object& livingObject(const ScriptObject& object) {
  if (auto* living = object.value.get<Object>()) return *living;
  throw std::invalid_argument("the " + object.info->name + " has ended");
}

// Called with the member and the class as upvalues.
int callMember(lua_State* state) {
  auto& member = *static_cast<const Member*>(lua_touserdata(state, lua_upvalueindex(1)));
  return answer(state, member.name.c_str(), [&] {
    Object* self = nullptr;
    if (!member.ofClass) {
      auto& info = *static_cast<const ClassInfo*>(lua_touserdata(state, lua_upvalueindex(2)));
      auto* object = objectAt(state, 1);
      if (!object || !object->info || !object->info->isA(info)) {
        throw std::invalid_argument("needs its " + info.name + " before a \":\"");
      }
      self = &livingObject(*object);
    }
    Arguments arguments(state, member.ofClass ? 1 : 2, member.parameters());
    push(state, member.call(self, arguments.all(), arguments.given));
    return 1;
  });
}

// The members of a class by name: functions and constants as they are, fields as light userdata. It is the upvalue of
// the functions that read and write them.
const Member* fieldOnTop(lua_State* state) {
  return lua_islightuserdata(state, -1) ? static_cast<const Member*>(lua_touserdata(state, -1)) : nullptr;
}

int readMember(lua_State* state) {  // object or class table, name
  lua_rawget(state, lua_upvalueindex(1));
  auto* field = fieldOnTop(state);
  if (!field) return 1;
  return answer(state, field->name.c_str(), [&] {
    Object* self = field->ofClass ? nullptr : &livingObject(*objectAt(state, 1));
    push(state, field->get(self));
    return 1;
  });
}

int writeMember(lua_State* state) {  // object or class table, name, value
  lua_pushvalue(state, 2);
  lua_rawget(state, lua_upvalueindex(1));
  auto* field = fieldOnTop(state);
  if (!field) {
    if (!lua_isnil(state, -1) && !lua_isfunction(state, -1)) {
      return luaL_error(state, "%s: is a constant", lua_tostring(state, 2));
    }
    // A class table is as open as any table, an object is not.
    if (!lua_istable(state, 1)) return luaL_error(state, "there is no field '%s'", luaL_tolstring(state, 2, nullptr));
    lua_settop(state, 3);
    lua_rawset(state, 1);
    return 0;
  }
  return answer(state, field->name.c_str(), [&] {
    if (!field->set) throw std::invalid_argument("can only be read");
    Value value = valueAt(state, 3);
    field->set(field->ofClass ? nullptr : &livingObject(*objectAt(state, 1)), value);
    return 0;
  });
}

int forgetObject(lua_State* state) {
  objectAt(state, 1)->value = {};  // other finalizers may still look at it
  return 0;
}

int describeObject(lua_State* state) {
  auto* object = objectAt(state, 1);
  lua_pushfstring(state, "%s%s", object->info ? object->info->name.c_str() : "instance",
                  object->value.isNone() ? " (ended)" : "");
  return 1;
}

void pushFunction(lua_State* state, const Member& member, const ClassInfo& info) {
  lua_pushlightuserdata(state, const_cast<Member*>(&member));
  lua_pushlightuserdata(state, const_cast<ClassInfo*>(&info));
  lua_pushcclosure(state, callMember, 2);
}

// All members for objects, or those for the class's own table: the functions, which stand in it, or the values that
// its metatable guards.
enum class Part { all, functions, valuesOfClass };
void pushMembers(lua_State* state, const ClassInfo& info, Part part) {
  if (info.base) {
    pushMembers(state, info.base(), part);
  } else {
    lua_newtable(state);
  }
  for (auto& member : info.members) {
    bool isFunction = !member.forms.empty() || member.constant.kind() == Value::Kind::function;
    if (part == Part::functions && !isFunction) continue;
    if (part == Part::valuesOfClass && (isFunction || !member.ofClass)) continue;
    if (member.get) {
      lua_pushlightuserdata(state, const_cast<Member*>(&member));
    } else if (member.forms.empty()) {
      push(state, member.constant);
    } else {
      pushFunction(state, member, info);
    }
    lua_setfield(state, -2, member.name.c_str());
  }
}

void setAccess(lua_State* state) {  // metatable, members
  lua_pushvalue(state, -1);
  lua_pushcclosure(state, readMember, 1);
  lua_setfield(state, -3, "__index");
  lua_pushcclosure(state, writeMember, 1);
  lua_setfield(state, -2, "__newindex");
  lua_pushboolean(state, false);
  lua_setfield(state, -2, "__metatable");  // scripts can't take it apart
}

}  // namespace

void pushMetatable(lua_State* state, const ClassInfo* info) {
  static const char undescribed = 0;
  const void* key = info ? static_cast<const void*>(info) : &undescribed;
  if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) == LUA_TTABLE) return;
  lua_pop(state, 1);
  lua_newtable(state);
  if (info) {
    pushMembers(state, *info, Part::all);
  } else {
    lua_newtable(state);
  }
  setAccess(state);
  lua_pushcfunction(state, forgetObject);
  lua_setfield(state, -2, "__gc");
  lua_pushcfunction(state, describeObject);
  lua_setfield(state, -2, "__tostring");
  lua_pushvalue(state, -1);
  lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

bool isMethod(lua_State* state, int index) {
  if (lua_tocfunction(state, index) != callMember) return false;
  lua_getupvalue(state, index, 1);
  bool ofClass = static_cast<const Member*>(lua_touserdata(state, -1))->ofClass;
  lua_pop(state, 1);
  return !ofClass;
}

static int giveUpvalue(lua_State* state) {
  lua_pushvalue(state, lua_upvalueindex(1));
  return 1;
}

void pushClassTable(lua_State* state, const ClassInfo& info) {
  pushMembers(state, info, Part::functions);
  if (!info.constructor.forms.empty()) {
    if (info.isClassOf) {
      pushFunction(state, info.constructor, info);
    } else {  // it has no objects: the class stands in for one
      lua_pushvalue(state, -1);
      lua_pushcclosure(state, giveUpvalue, 1);
    }
    lua_setfield(state, -2, info.constructor.name.c_str());
  }
  lua_newtable(state);
  pushMembers(state, info, Part::valuesOfClass);
  setAccess(state);
  lua_setmetatable(state, -2);
}

}  // namespace engine
