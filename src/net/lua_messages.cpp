#include "net/lua_messages.h"

#include <fmt/format.h>

#include "engine/script/script_live_tables.h"
#include "engine/script/script_machine.h"
#include "engine/script/script_stack.h"
#include "net/proto/message_body.h"
#include "net/proto/proto_factory.h"
#include "net/proto/proto_list.h"
#include "net/proto/proto_reader.h"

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
  engine::makeRoom(state);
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

// ---- from the scripts

// A body, or its bytes as a string.
std::string bytesAt(lua_State* state, int index) {
  Value given = valueAt(state, index);
  if (lua_type(state, index) == LUA_TSTRING) return std::move(given).as<std::string>();
  auto body = given.as<std::shared_ptr<MessageBody>>();
  return body ? body->bytes : "";
}

// Fills a message in. Each step takes the value or table on top of the stack.
class TableReader {
 public:
  explicit TableReader(lua_State* state) : state_(state) {}

  void readFields(const ProtoClass& type, void* object) {
    engine::makeRoom(state_);
    requireTable();
    for (lua_pushnil(state_); lua_next(state_, -2); lua_pop(state_, 1)) {
      auto* field = lua_type(state_, -2) == LUA_TSTRING ? type.find(lua_tostring(state_, -2)) : nullptr;
      if (!field) {
        throw std::invalid_argument(fmt::format("{} has no field {}", type.name, valueAt(state_, -2).inWords()));
      }
      try {
        field->repeated ? readList(*field, field->in<AnyProtoList>(object)) : readOne(*field, field->in(object));
      } catch (const std::invalid_argument& failure) {
        throw std::invalid_argument(fmt::format("{}: {}", field->name, failure.what()));
      }
    }
  }

 private:
  void requireTable() {
    if (!lua_istable(state_, -1)) throw std::invalid_argument(valueAt(state_, -1).inWords() + " is no table");
    makePlain(state_, -1);
  }

  void readList(const ProtoField& field, AnyProtoList& list) {
    requireTable();
    engine::eachEntry(state_, -1, [&] {
      countBytes(field.values->size);
      readOne(field, list.append(1, *field.values));
    });
  }

  void readOne(const ProtoField& field, void* value) {
    if (field.type == ProtoType::record) return readFields(field.record(), value);
    if (field.type == ProtoType::bytes) {
      *static_cast<std::string*>(value) = bytesAt(state_, -1);
    } else {
      withType(field.type, value,
               [&](auto& typed) { typed = valueAt(state_, -1).as<std::decay_t<decltype(typed)>>(); });
    }
    if (field.type >= ProtoType::text) countBytes(static_cast<std::string*>(value)->size());
  }

  // A table that stands in many places of a few others makes any number of records.
  void countBytes(size_t bytes) {
    bytes_ += bytes;
    if (bytes_ > ProtoReader::mostBytes) throw std::invalid_argument("the message is too long");
  }

  lua_State* state_;
  size_t bytes_ = 0;
};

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
    TableReader(state).readFields(message.type(), message.object());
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
