/*
 * Compares calls between C++ and Lua through the engine's classes with the same calls written by
 * hand on the Lua API. Each side has its own Lua state with a global called hero, so one script
 * text runs on both. First scripts read, write and call the hero a million times; then C++ calls
 * script functions by name, with simple arguments and with a table.
 */
#include <lua.hpp>

#include "bench/bench.h"
#include "engine/classes/classes.h"
#include "engine/script/script_machine.h"

using namespace engine;

namespace {

struct Hero : Object {
  int level = 5;
  // The product is cut to a whole number before the target is added: hit(3, 3, 1.5) is 4 + 3 = 7.
  int64_t hit(int strength, int64_t target, double scale) { return int64_t(strength * scale) + target; }
};
struct Field : OneOfAKind {  // gives the scripts its hero
  Hero hero;
  Hero& get() { return hero; }
};
void describe(Class<Hero> c) { c.field<&Hero::level>("level").method<&Hero::hit>("hit"); }
void describe(Class<Field> c) { c.method<&Field::get>("hero"); }

// The same by hand, as somebody would write it for one class.
Hero& heroAt(lua_State* state) { return **static_cast<Hero**>(luaL_checkudata(state, 1, "Hero")); }
int hit(lua_State* state) {
  // The hero itself is argument 1, as the scripts call with a colon, so the real arguments start
  // at 2.
  lua_pushinteger(state, heroAt(state).hit(int(luaL_checkinteger(state, 2)), luaL_checkinteger(state, 3),
                                           luaL_checknumber(state, 4)));
  return 1;
}
// Lua calls this for each read of a field, with the object and the key. A method is handed back as
// a function, which Lua then calls in a second step.
int readHero(lua_State* state) {
  Hero& hero = heroAt(state);
  std::string_view name = luaL_checkstring(state, 2);
  if (name == "level") {
    lua_pushinteger(state, hero.level);
  } else if (name == "hit") {
    lua_pushcfunction(state, hit);
  } else {
    lua_pushnil(state);
  }
  return 1;
}
int traceback(lua_State* state) {
  // Level 1 leaves this handler itself out of the trace.
  luaL_traceback(state, state, lua_tostring(state, 1), 1);
  return 1;
}
int writeHero(lua_State* state) {
  Hero& hero = heroAt(state);
  if (std::string_view(luaL_checkstring(state, 2)) != "level") return luaL_error(state, "no such field");
  hero.level = int(luaL_checkinteger(state, 3));
  return 0;
}

// Scripts see the hero through its address, so this object must stay where it is as long as its
// state is open.
struct Bare {
  Bare() {
    luaL_openlibs(state);
    *static_cast<Hero**>(lua_newuserdatauv(state, sizeof(Hero*), 0)) = &hero;
    luaL_newmetatable(state, "Hero");
    lua_pushcfunction(state, readHero);
    // The function just pushed is on top, so the metatable is at -2; setfield takes the function
    // off again. Setting the metatable then leaves the userdata on top, ready to become the
    // global.
    lua_setfield(state, -2, "__index");
    lua_pushcfunction(state, writeHero);
    lua_setfield(state, -2, "__newindex");
    lua_setmetatable(state, -2);
    lua_setglobal(state, "hero");
  }
  ~Bare() { lua_close(state); }
  void run(const char* text) {
    if (luaL_dostring(state, text)) throw std::runtime_error(lua_tostring(state, -1));
  }
  Hero hero;
  lua_State* state = luaL_newstate();
};

constexpr int rounds = 1'000'000;

const Bench scriptCalls{
    "scripts", [] {
      Services services;
      // Both classes have to be known before the machine gets Field, and Field before the script
      // can ask it for the hero.
      the<Classes>().add<Hero, Field>();
      ScriptMachine machine;
      machine.addClass(classInfo<Field>());
      machine.runText("hero = Field.hero()");
      Bare bare;
      auto compareScript = [&](const char* what, const std::string& work) {
        // The number in the text must equal rounds, since the time is divided by that. The local
        // copy of hero keeps the look-up of a global out of the loop.
        std::string loop = "local hero = hero for i = 1, 1000000 do " + work + " end";
        compare(what, nanoseconds(rounds, [&] { machine.runText(loop); }), "bare Lua",
                nanoseconds(rounds, [&] { bare.run(loop.c_str()); }));
      };
      compareScript("read a field", "local level = hero.level");
      compareScript("write a field", "hero.level = i");
      compareScript("call a method with three arguments", "hero:hit(i, i, 1.5)");

      const char* functions =
          "Game = {OnStart = function(a, b) end, OnNotify = function(name, body) local id = body.id end}";
      machine.runText(functions);
      bare.run(functions);
      auto callBare = [&](const char* function, auto&& pushArguments) {
        // Goes in first so that it lies below the call: with Game, the function and two arguments
        // on top of it, it is at -5.
        lua_pushcfunction(bare.state, traceback);
        lua_getglobal(bare.state, "Game");
        lua_getfield(bare.state, -1, function);
        // Must push exactly two values, as both the argument count and the handler's place below
        // depend on it.
        pushArguments(bare.state);
        if (lua_pcall(bare.state, 2, 0, -5)) throw std::runtime_error(lua_tostring(bare.state, -1));
        // The call has taken the function and its arguments, so Game and the handler are left.
        // Without this the stack would grow with each round.
        lua_pop(bare.state, 2);
      };
      auto repeat = [](auto&& work) {
        return nanoseconds(rounds, [&] {
          for (int i = 0; i < rounds; ++i) work(i);
        });
      };
      compare("call a script function by name", repeat([&](int i) {
                keep(machine.call("Game.OnStart", std::array<Value, 2>{i, true}));
              }),
              "bare Lua", repeat([&](int i) {
                callBare("OnStart", [&](lua_State* state) {
                  lua_pushinteger(state, i);
                  lua_pushboolean(state, true);
                });
              }));
      // Made once, outside the timed loop, so this side measures only handing it over; the bare
      // side builds its table in each round.
      Value body = Table{{"id", 5}, {"name", "Sword"}, {"price", 2.5}, {"count", 7}, {"bound", true}};
      compare("notify the scripts with a table of five", repeat([&](int) {
                keep(machine.call("Game.OnNotify", std::array<Value, 2>{"itemInfo", body}));
              }),
              "bare Lua", repeat([&](int) {
                callBare("OnNotify", [&](lua_State* state) {
                  lua_pushstring(state, "itemInfo");
                  // Room for five named fields at once, so the table doesn't have to grow while it
                  // is filled.
                  lua_createtable(state, 0, 5);
                  lua_pushinteger(state, 5);
                  lua_setfield(state, -2, "id");
                  lua_pushstring(state, "Sword");
                  lua_setfield(state, -2, "name");
                  lua_pushnumber(state, 2.5);
                  lua_setfield(state, -2, "price");
                  lua_pushinteger(state, 7);
                  lua_setfield(state, -2, "count");
                  lua_pushboolean(state, true);
                  lua_setfield(state, -2, "bound");
                });
              }));
    }};

}  // namespace
