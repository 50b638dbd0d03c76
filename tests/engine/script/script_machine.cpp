#include "engine/script/script_machine.h"

#include <gtest/gtest.h>

#include "engine/classes/classes.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "tests/engine/script/outcome.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

struct Animal : Shared {
  Animal() = default;
  explicit Animal(std::string name) : name(std::move(name)) {}
  ~Animal() override { --living; }
  std::string name;
  int64_t id = 0;
  int legs = 4;
  float speed = 1;
  glm::vec3 place{0};
  Ref<Animal> friendOf;
  Callback<int(int)> answer;
  std::string walk(int steps) { return "int " + std::to_string(steps); }
  std::string walkFar(double steps) { return "float " + std::to_string(steps); }
  std::string call(const std::vector<std::string>& names) {
    std::string all;
    for (auto& each : names) all += each + "!";
    return all;
  }
  void fail() { throw std::runtime_error("it bites"); }
  static inline int living = 0;
};
struct Dog : Animal {
  using Animal::Animal;
  std::string bark() { return name + " barks"; }
};
struct Zoo : OneOfAKind {
  std::unique_ptr<Dog> dog = std::make_unique<Dog>("Rex");
  int visitors = 0;
  Animal* guest() { return dog.get(); }
  Value kept;
  Value::Kind kind(const Value& value) { return value.kind(); }
  int ask(const Callback<int()>& question) { return question(); }
};

void describe(Class<Animal> c) {
  c.constructor<std::string>()
      .field<&Animal::name>("name")
      .field<&Animal::id>("id")
      .field<&Animal::legs>("legs")
      .field<&Animal::speed>("speed")
      .field<&Animal::place>("place")
      .field<&Animal::friendOf>("friendOf")
      .field<&Animal::answer>("answer")
      .method<&Animal::walk, &Animal::walkFar>("walk")
      .method<&Animal::call>("call")
      .method<&Animal::fail>("fail")
      .constant("mostLegs", 1000);
}
void describe(Class<Dog> c) { c.base<Animal>().constructor<std::string>().method<&Dog::bark>("bark"); }
void describe(Class<Zoo> c) {
  c.method<&Zoo::guest>("guest")
      .field<&Zoo::visitors>("visitors")
      .field<&Zoo::kept>("kept")
      .method<&Zoo::kind>("kind")
      .method<&Zoo::ask>("ask");
}

class ScriptMachineTest : public testing::Test {
 protected:
  ScriptMachineTest() {
    the<Classes>().add<Animal, Dog, Zoo>();
    machine = makeMachine();
  }
  std::unique_ptr<ScriptMachine> makeMachine() {
    auto made = std::make_unique<ScriptMachine>([this](const std::string& name) {
      auto found = scripts.find(name);
      if (found == scripts.end()) throw std::runtime_error("no script " + name);
      return found->second;
    });
    made->addClass(classInfo<Dog>());
    made->addClass(classInfo<Animal>(), "Nature");
    made->addClass(classInfo<Zoo>());
    return made;
  }
  std::string run(const std::string& text) { return outcomeOf(*machine, text); }

  Stepped stepped;
  std::map<std::string, std::string> scripts;
  std::unique_ptr<ScriptMachine> machine;
};

TEST_F(ScriptMachineTest, ObjectsFeelNative) {
  struct Case {
    const char *script, *result;
  } cases[] = {
      {"local d = Zoo.guest() return d.name, d:bark(), d == Zoo.guest(), tostring(d)", "Rex Rex barks True Dog"},
      {"local d = Zoo.guest() d.legs = 10 / 2 d.id = 9007199254740993 return d.legs, d.id, d.speed, d.mostLegs",
       "5 9007199254740993 1 1000"},
      {"local d = Zoo.guest() return d:walk(3), d:walk(4 / 2), d:walk(2.5)", "int 3 int 2 float 2.500000"},
      {"local d = Zoo.guest() d.legs = 3.9 d.name = 7 return d.legs, d.name", "3 7"},
      {"local d = Zoo.guest() return d:call({'a', 'b'}), d:call()", "a!b! "},
      {"local d = Zoo.guest() d.place = {x = 1, y = 2, z = 3} d.place = d.place return d.place.z", "3"},
      {"return coroutine.wrap(function() return Zoo.ask(function() return 5 end) end)()", "5"},
      {"Zoo.visitors = Zoo.visitors + 1 return Zoo.visitors", "1"},
      {"local d = Zoo.guest() d.answer = function(x) return x + 1 end return d.answer(2)", "3"},
      {"local d = Dog.New('Bello') d.friendOf = d return d.friendOf.name, d.friendOf == d, d.nothing",
       "Bello True none"},
      {"return Nature.Animal.New('Cat').name, Dog.mostLegs, Animal", "Cat 1000 none"},
      {"return Zoo.kind(nil), Zoo.kind(1), Zoo.kind(1 << 40), Zoo.kind(.5), Zoo.kind({}), Zoo.kind(print)",
       "0 2 3 4 10 11"},
  };
  for (auto& each : cases) EXPECT_EQ(run(each.script), each.result) << each.script;
}

TEST_F(ScriptMachineTest, MistakesAreErrorsOfTheScriptWithTheirPlace) {
  struct Case {
    const char *script, *error;
  } cases[] = {
      {"Zoo.guest().legs = 'many'", "text:1: legs: \"many\" is no 32-bit integer"},
      {"Zoo.guest().legs = 1 << 40", "text:1: legs: 1099511627776 is no 32-bit integer"},
      {"Zoo.guest().wings = 2", "text:1: there is no field 'wings'"},
      {"Zoo.guest():walk(print, 1, 2)", "text:1: walk: none of its forms takes (a function)"},
      {"Zoo.guest().friendOf = Zoo.guest().place", "text:1: friendOf: a table is no Animal"},
      {"Zoo.guest().bark('Rex')", "text:1: bark: needs its Dog before a \":\""},
      {"Zoo.guest().bark(Dog)", "text:1: bark: needs its Dog before a \":\""},
      {"\nZoo.guest():fail()", "text:2: fail: it bites"},
      {"error({})", "table"},
      {"return 1 +", "text:1: unexpected symbol near <eof>"},
      {"local function f() return f() + 1 end f()", "text:1: stack overflow"},
  };
  for (auto& each : cases) {
    std::string error = run(each.script);
    EXPECT_NE(error.find(each.error), std::string::npos) << each.script << "\n  gives " << error;
  }
  EXPECT_EQ(run("return 1"), "1");
}

TEST_F(ScriptMachineTest, MistakesOfCallbacksAreLoggedAndNoAnswer) {
  EXPECT_EQ(run("return Zoo.ask(function() return 'x' end)"), "0");
  EXPECT_TRUE(the<Log>().has("\"x\" is no 32-bit integer"));
  run("function f(x) return 1 + Zoo.ask(f) end f()");
  EXPECT_TRUE(the<Log>().has("C stack overflow"));
}

TEST_F(ScriptMachineTest, ObjectsMayEndWhileScriptsKeepThem) {
  run("kept = Zoo.guest() kept.friendOf = kept method = kept.bark");
  EXPECT_EQ(run("return IsNil(kept), IsNil(nil), IsNil(1)"), "False True False");
  the<Zoo>().dog->end();
  EXPECT_EQ(run("return IsNil(kept), Zoo.guest(), tostring(kept)"), "True none Dog (ended)");
  the<Zoo>().dog.reset();
  EXPECT_EQ(run("return method(kept)"), "text:1: bark: the Dog has ended");
  EXPECT_EQ(run("return kept.name"), "text:1: name: the Dog has ended");
  EXPECT_EQ(run("kept.name = 'x'"), "text:1: name: the Dog has ended");
}

TEST_F(ScriptMachineTest, WhatScriptsMakeLivesAsLongAsSomebodyHoldsIt) {
  Animal::living = 2;
  run("for i = 1, 2 do Dog.New(tostring(i)).friendOf = Zoo.guest() end");
  machine->collectGarbage();
  EXPECT_EQ(Animal::living, 0);
  Animal::living = 1;
  run("Zoo.kept = Dog.New('Bello')");
  machine->collectGarbage();
  EXPECT_EQ(Animal::living, 1);
  EXPECT_EQ(run("return Zoo.kept:bark()"), "Bello barks");
}

TEST_F(ScriptMachineTest, ClientCodeHoldsFunctionsAndTablesUntilTheScriptsEnd) {
  run("f = function(x) return x * 2 end t = {1, 2, name = 'x', [3.5] = true}");
  auto f = machine->find("f").as<Callback<int(int)>>();
  Value t = machine->find("t");
  EXPECT_EQ(f, machine->find("f").as<Callback<int(int)>>());
  EXPECT_EQ(f(21), 42);
  EXPECT_EQ(Value(f), machine->find("f"));
  EXPECT_EQ(t["name"], "x");
  EXPECT_EQ(t[1], 2);
  EXPECT_EQ(t.toTable()->size(), 4u);
  t.get<ScriptTable>()->set("name", Value::List{7});
  EXPECT_EQ(run("return t.name[1]"), "7");
  the<Zoo>().kept = t;

  machine = makeMachine();
  EXPECT_TRUE(t.isNone() && !f.alive());
  EXPECT_EQ(f(21), 0);
  EXPECT_EQ(t["name"], Value());
  EXPECT_EQ(run("return Zoo.kept"), "none");
}

TEST_F(ScriptMachineTest, AFullStackIsAnErrorOfTheScript) {
  struct Generous : Function {
    Value::List call(std::span<const Value> arguments) override { return Value::List(arguments[0].as<size_t>()); }
  };
  the<Zoo>().kept = std::make_shared<Generous>();
  EXPECT_EQ(run("return select('#', Zoo.kept(100000))"), "100000");
  EXPECT_EQ(run("return Zoo.kept(2000000)"), "stack overflow");
  run("function count(...) return select('#', ...) end");
  EXPECT_EQ(machine->call("count", Value::List(100'000)), Value::List{100'000});
  EXPECT_THROW(machine->call("count", Value::List(2'000'000)), ScriptError);
  for (const char* deeper : {"Zoo:ask(dive)", "Zoo:ask(function() return 1 end) + dive()"}) {
    EXPECT_EQ(run(fmt::format("local function dive() return 1 + {} end return (pcall(dive))", deeper)), "False");
  }
}

TEST_F(ScriptMachineTest, CallsByName) {
  run("Game = setmetatable({}, {__index = {OnStart = function(...) return select('#', ...), ... end}}) "
      "setmetatable(_G, {__index = function(_, name) error('undefined ' .. name) end})");
  EXPECT_EQ(machine->call("Game.OnStart", std::array<Value, 2>{true, "x"}), (Value::List{2, true, "x"}));
  EXPECT_EQ(machine->call("Game.OnStop"), std::nullopt);
  EXPECT_EQ(machine->call("Nobody.OnStop"), std::nullopt);
  EXPECT_EQ(machine->call("Game.OnStart.Deeper"), std::nullopt);
}

TEST_F(ScriptMachineTest, PrintsIntoTheLog) {
  run("print('hello', nil, 5)");
  EXPECT_TRUE(the<ScriptLog>().has("hello\tnil\t5"));
}

}  // namespace
