#include "net/lua_messages.h"

#include <fmt/format.h>

#include "engine/script/script_live_tables.h"
#include "engine/script/script_machine.h"
#include "engine/script/script_stack.h"
#include "net/proto/message_body.h"
#include "net/proto/proto_factory.h"
#include "net/proto/proto_list.h"

namespace client {
namespace {

using engine::Value;
using engine::valueAt;

// Calls `work` with a value of a field that is no record, as its C++ type.
template <class Work>
void withType(ProtoType type, void* value, Work&& work) {
  switch (type) {
    case ProtoType::int32:
      return work(*static_cast<int32_t*>(value));
    case ProtoType::int64:
      return work(*static_cast<int64_t*>(value));
    case ProtoType::uint32:
      return work(*static_cast<uint32_t*>(value));
    case ProtoType::uint64:
      return work(*static_cast<uint64_t*>(value));
    case ProtoType::float32:
      return work(*static_cast<float*>(value));
    case ProtoType::float64:
      return work(*static_cast<double*>(value));
    case ProtoType::boolean:
      return work(*static_cast<bool*>(value));
    case ProtoType::text:
    case ProtoType::bytes:
      return work(*static_cast<std::string*>(value));
    case ProtoType::record:
      return;
  }
}

// ---- to the scripts

void pushFields(lua_State* state, const ProtoClass& type, void* object);

void pushOne(lua_State* state, const ProtoField& field, void* value) {
  if (field.type == ProtoType::record) return pushFields(state, field.record(), value);
  withType(field.type, value, [&](auto& typed) { engine::push(state, typed); });
}

void pushFields(lua_State* state, const ProtoClass& type, void* object) {
  luaL_checkstack(state, LUA_MINSTACK, nullptr);
  lua_createtable(state, 0, int(type.fields.size()));
  for (auto& field : type.fields) {
    if (field.repeated) {
      auto& list = field.in<AnyProtoList>(object);
      lua_createtable(state, int(list.size()), 0);
      for (size_t i = 0; i < list.size(); ++i) {
        pushOne(state, field, list.at(i, *field.values));
        lua_rawseti(state, -2, lua_Integer(i + 1));
      }
    } else {
      pushOne(state, field, field.in(object));
    }
    lua_setfield(state, -2, field.name);
  }
}

// ---- from the scripts: the value or table on top of the stack

void readFields(lua_State* state, const ProtoClass& type, void* object);

void requireTable(lua_State* state) {
  if (!lua_istable(state, -1)) throw std::invalid_argument(valueAt(state, -1).inWords() + " is no table");
  makePlain(state, -1);
}

// A body, or its bytes as a string.
std::string bytesAt(lua_State* state, int index) {
  Value given = valueAt(state, index);
  if (lua_type(state, index) == LUA_TSTRING) return std::move(given).as<std::string>();
  auto body = given.as<std::shared_ptr<MessageBody>>();
  return body ? body->bytes : "";
}

void readOne(lua_State* state, const ProtoField& field, void* value) {
  if (field.type == ProtoType::record) return readFields(state, field.record(), value);
  if (field.type == ProtoType::bytes) {
    *static_cast<std::string*>(value) = bytesAt(state, -1);
    return;
  }
  withType(field.type, value, [&](auto& typed) { typed = valueAt(state, -1).as<std::decay_t<decltype(typed)>>(); });
}

void readList(lua_State* state, const ProtoField& field, AnyProtoList& list) {
  requireTable(state);
  size_t size = lua_rawlen(state, -1);
  list.append(size, *field.values);
  for (size_t i = 0; i < size; ++i) {
    lua_rawgeti(state, -1, lua_Integer(i + 1));
    readOne(state, field, list.at(i, *field.values));
    lua_pop(state, 1);
  }
}

void readFields(lua_State* state, const ProtoClass& type, void* object) {
  luaL_checkstack(state, LUA_MINSTACK, nullptr);
  requireTable(state);
  for (lua_pushnil(state); lua_next(state, -2); lua_pop(state, 1)) {
    auto* field = lua_type(state, -2) == LUA_TSTRING ? type.find(lua_tostring(state, -2)) : nullptr;
    if (!field) {
      throw std::invalid_argument(fmt::format("{} has no field {}", type.name, valueAt(state, -2).inWords()));
    }
    try {
      if (field->repeated) {
        readList(state, *field, field->in<AnyProtoList>(object));
      } else {
        readOne(state, *field, field->in(object));
      }
    } catch (const std::invalid_argument& failure) {
      throw std::invalid_argument(fmt::format("{}: {}", field->name, failure.what()));
    }
  }
}

// ---- the module

const ProtoClass& classAt(lua_State* state, int index) {
  Value name = valueAt(state, index);
  auto* id = name.get<int32_t>();
  if (auto* found = id ? ProtoFactory::find(*id) : ProtoFactory::find(name.as<std::string>())) return *found;
  throw std::invalid_argument(fmt::format("there is no message {}", name.inWords()));
}

void push(lua_State* state, const ProtoMessage& message) { pushFields(state, message.type(), message.object()); }

int encode(lua_State* state) {  // class, table
  return engine::answer(state, "encode", [&] {
    ProtoMessage message(classAt(state, 1));
    lua_settop(state, 2);
    readFields(state, message.type(), message.object());
    engine::push(state, std::make_shared<MessageBody>(ProtoFactory::serialize(message)));
    return 1;
  });
}

int decode(lua_State* state) {  // class, body or string
  return engine::answer(state, "decode", [&] {
    auto& type = classAt(state, 1);
    push(state, ProtoFactory::deserialize(bytesAt(state, 2), type));
    return 1;
  });
}

int toBody(lua_State* state) {
  return engine::answer(state, "body", [&] {
    engine::push(state, std::make_shared<MessageBody>(bytesAt(state, 1)));
    return 1;
  });
}

int toBytes(lua_State* state) {
  return engine::answer(state, "bytes", [&] {
    engine::push(state, bytesAt(state, 1));
    return 1;
  });
}

int openMessages(lua_State* state) {
  constexpr luaL_Reg functions[] = {
      {"encode", encode}, {"decode", decode}, {"body", toBody}, {"bytes", toBytes}, {nullptr, nullptr}};
  luaL_newlib(state, functions);
  return 1;
}

}  // namespace

void addMessages(ScriptMachine& scripts) {
  scripts.addModule("messages", openMessages);
  scripts.pushInstance = [](lua_State* state, const Value& instance) {
    auto* message = instance.get<ProtoMessage>();
    if (message) push(state, *message);
    return message != nullptr;
  };
}

}  // namespace client
