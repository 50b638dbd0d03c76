// What scripts and client code hold together: records, live lists and maps, objects that are gone.
#include <gtest/gtest.h>

#include "core/timers/frame_timer_manager.h"
#include "engine/classes/classes.h"
#include "engine/script/script_machine.h"
#include "engine/values/json_value.h"

using namespace engine;

namespace {

enum class Mood { sad = -1, calm = 2, glad = 30 };

struct Gem : Record {
  int size = 0;
};
struct Bag : Record {
  std::shared_ptr<Gem> best = std::make_shared<Gem>();
  std::vector<std::shared_ptr<Gem>> gems;
  std::vector<int> numbers{1, 2, 3};
  std::vector<std::vector<int>> rows{{3}, {1}, {2}};
  std::map<int, std::string> names{{5, "five"}, {7, "seven"}};
  std::unordered_map<std::string, std::vector<glm::vec2>> paths;
  Json config = Json::parse(R"({"list": [1, {"a": 2}], "name": "x"})");
  Value more;
  uint64_t id = 0;
  Mood mood = Mood::calm;
  Callback<void()> opened;
};
struct Walker : Shared {
  using Shared::setGone;
  virtual void step() { ++steps; }
  std::string say(int) { return "number"; }
  void start() {
    client::FrameTimerManager::getInstance("default").add(1, 2, Callback<void()>::to<&Walker::step>(this));
  }
  static inline int steps = 0;
};
struct Runner : Walker {
  void step() override { steps += 10; }
  std::string say(const std::string&, bool) { return "text"; }
};
struct Shelf : Object {
  std::vector<int> numbers{4};
};
struct Room : OneOfAKind {
  std::shared_ptr<Bag> bag;
  std::unique_ptr<Shelf> shelf = std::make_unique<Shelf>();
  Ref<Walker> watched;
};

void describe(Class<Gem> c) { c.constructor<>().field<&Gem::size>("size"); }
void describe(Class<Bag> c) {
  c.constructor<>()
      .field<&Bag::best>("best")
      .field<&Bag::gems>("gems")
      .field<&Bag::numbers>("numbers")
      .field<&Bag::rows>("rows")
      .field<&Bag::names>("names")
      .field<&Bag::paths>("paths")
      .field<&Bag::config>("config")
      .field<&Bag::more>("more")
      .field<&Bag::id>("id")
      .field<&Bag::mood>("mood")
      .field<&Bag::opened>("opened")
      .method<[](Bag& bag) { return bag.best.get(); }>("pointer")
      .method<[](Bag& bag) { bag.numbers.clear(), bag.names.erase(7); }>("spill")
      .classMethod<[](const std::vector<int>& numbers) { return numbers.size(); }>("count")
      .enumeration<Mood>("Mood")
      .constant("most", 9);
}
void describe(Class<Walker> c) { c.method<&Walker::say>("say").method<&Walker::start>("start"); }
void describe(Class<Runner> c) { c.base<Walker>().constructor<>().method<&Runner::say>("say"); }
void describe(Class<Shelf> c) { c.field<&Shelf::numbers>("numbers"); }
void describe(Class<Room> c) {
  c.field<&Room::bag>("bag").field<&Room::watched>("watched").property<[](Room& room) { return room.shelf.get(); }>(
      "shelf");
}

class Sharing : public testing::Test {
 protected:
  Sharing() { restart(); }
  void restart() {
    machine = std::make_unique<ScriptMachine>();
    machine->runText("setmetatable(_G, {__newindex = function(_, name) error('undeclared ' .. name) end})");
    for (auto* info : {&classInfo<Gem>(), &classInfo<Bag>(), &classInfo<Runner>(), &classInfo<Room>()}) {
      machine->addClass(*info);
    }
  }
  // With a new bag `b`: the results as JSON, or what went wrong.
  std::string run(const std::string& text) {
    try {
      return machine->runText("local b = Bag.New() return cjson.encode{(function() " + text + " end)()}")[0]
          .as<std::string>();
    } catch (const ScriptError& error) {
      std::string words = error.what();
      return words.substr(0, words.find("\nstack traceback"));
    }
  }
  void check(std::initializer_list<std::pair<const char*, const char*>> cases) {
    for (auto& [script, result] : cases) EXPECT_EQ(run(script), result) << script;
  }

  Services services;
  std::unique_ptr<ScriptMachine> machine;
};

TEST_F(Sharing, ListsAndMapsAreLive) {
  check({
      {"table.insert(b.numbers, 1, 9) table.insert(b.numbers, 8) return table.remove(b.numbers, 2), b.numbers",
       "[1,[9,2,3,8]]"},
      {"local n = b.numbers b.numbers = {7} return #n, n[1], n == b.numbers, type(n), Bag.count(n)",
       R"([1,7,true,"table",1])"},
      {"b.names[6] = 'six' b.names[5] = nil local t = {} for k, v in pairs(b.names) do t[k - 5] = v end return t",
       R"([["six","seven"]])"},
      {"b.names = {[2] = 'two'} return b.names[2], next(b.names)", R"(["two",2,"two"])"},
      {"for k in next, b.names do b.names[k] = nil end return next(b.names) == nil", "[true]"},
      {"local n = 0 for _ in pairs(b.names) do n = n + 1 b:spill() end return n", "[1]"},
      {"local n = 0 for _ in ipairs(b.numbers) do n = n + 1 b:spill() end return n", "[1]"},
      {"b.paths.a = {} table.insert(b.paths.a, {x = 1, y = 2}) b.paths.a[1].x = 5 return b.paths.a[1].x", "[1]"},
      {"table.sort(b.rows, function(x, y) return x[1] < y[1] end) return table.remove(b.rows, 1), b.rows",
       "[[1],[[2],[3]]]"},
      {"local c = b.config c.list[2].a = {4, 5} c.name = nil table.remove(c.list, 1) return b.config",
       R"([{"list":[{"a":[4,5]}]}])"},
      {"b.numbers[5] = 1", "text:1: table: a list of 3 has no place 5"},
      {"b.numbers[1] = nil", "text:1: table: this list can't have a gap: use table.remove"},
      {"b.numbers[1] = 'x'", "text:1: table: \"x\" is no 32-bit integer"},
      {"b.config.list[1] = b.config", "text:1: table: this table can't hold itself"},
  });
}

TEST_F(Sharing, ACopyOfALiveTableIsAPlainOne) {
  machine->runText(R"(
    local function clone(t)  -- as many games have it
      if type(t) ~= "table" then return t end
      local copy = {}
      for key, value in pairs(t) do copy[clone(key)] = clone(value) end
      return setmetatable(copy, getmetatable(t))
    end
    rawset(_G, "clone", clone))");
  check({
      {"local c = clone(clone(b.config)) c.list[2].a = 3 return c.list, b.config.list", R"([[1,{"a":3}],[1,{"a":2}]])"},
      {"local c = clone(b.config) return getmetatable(c) == getmetatable(b.config), c.list ~= b.config.list",
       "[true,true]"},
      {"return setmetatable(clone(b.numbers), {__index = {size = 3}}).size", "[3]"},
      {"setmetatable(b.numbers, nil)", "text:1: cannot change a protected metatable"},
      {"return debug.getmetatable(b.numbers) == nil, getmetatable('').__index == string", "[true,true]"},
  });
}

// A few entries make Lua count to 2^62, and tables of ours can be put into each other without end.
TEST_F(Sharing, TablesMayBeOfAnyLengthAndDepth) {
  run(R"(
    rawset(_G, "endless", {[5] = 1, [9] = 1})
    for i = 0, 62 do endless[1 << i] = 1 end
    rawset(_G, "nest", function(table, levels)
      for _ = 1, levels do
        table.x = {}
        table = table.x
      end
    end))");
  check({
      {"local byId = {} for id = 4001, 9000 do byId[id] = id end b.config.y = byId return b.config.y['4001']",
       "[4001]"},
      {"b.numbers = endless", "text:1: numbers: the list has too many gaps"},
      {"return select(2, pcall(cjson.encode, setmetatable(endless, cjson.array_mt)))",
       R"(["encode: the text gets too long"])"},
      {"nest(b.config, 20000) return b.config.x.x ~= nil", "[true]"},
      {"local c = Bag.New().config nest(c, 600) b.config.y = c",
       "text:1: table: too many lists and maps within each other"},
      {"for _ = 1, 20000 do local c = Bag.New() c.more, b = b, c end collectgarbage() b = nil collectgarbage()", "{}"},
      {"b.config.x = {} for _ = 1, 40 do b.config.x = {b.config.x, b.config.x} end", "text:1: table: too many values"},
  });
  machine->collectGarbage();
}

// As a component does that a script wakes in the middle of a loop.
TEST_F(Sharing, WhatScriptsReplaceInATableStaysWhileSomebodyReadsIt) {
  auto bag = std::make_shared<Bag>();
  const std::string longText(100, 'x');
  bag->config = Json::list({longText, longText, longText});
  the<Room>().bag = bag;
  run("rawset(_G, 'change', function() local c = Room.bag.config for i = 1, 9 do c[i] = 'y' end c[9] = nil end)");
  int read = 0;
  for (const Json& item : bag->config.items()) {
    const std::string_view text = item.text();
    machine->call("change");
    read += text == longText;
  }
  EXPECT_EQ(read, 3);
  dropReplaced();
  EXPECT_EQ(bag->config.items().size(), 8u);
}

TEST_F(Sharing, AListLivesWithItsRecordAndEndsWithItsObject) {
  run("rawset(_G, 'ofBag', b.numbers) rawset(_G, 'ofShelf', Room.shelf.numbers)");  // nobody listed Shelf
  machine->collectGarbage();
  the<Room>().shelf.reset();
  EXPECT_EQ(run("return #ofBag, #ofShelf"), "[3,0]");
  EXPECT_EQ(run("ofShelf[1] = 1"), "text:1: table: the owner of this table has ended");
}

TEST_F(Sharing, RecordsLiveAsLongAsAnybodyHoldsThem) {
  check({
      {"b.gems[1] = b:pointer() b.best.size = 3 return b.gems[1].size, b.gems[1] == b.best", "[3,true]"},
      {"local gem = Bag.New():pointer() collectgarbage() gem.size = 2 return gem.size", "[2]"},
      {"b.opened = print b.id = -2 Room.bag = b return b.id", "[-2]"},
  });
  restart();
  EXPECT_EQ(the<Room>().bag->id, UINT64_MAX - 1);
  EXPECT_EQ(run("return Room.bag.opened == nil"), "[true]");
}

TEST_F(Sharing, LastWordsMayCallACallbackThatHasGoneBeforeThem) {
  the<Room>().bag = std::make_shared<Bag>();
  the<Room>().bag->opened = [] {};
  run(R"(local t = setmetatable({}, {__gc = function(t) t.opened() Room.bag.id = 1 end})
         t.opened = Room.bag.opened)");
  machine->collectGarbage();
  EXPECT_EQ(the<Room>().bag->id, 1u);
}

TEST_F(Sharing, ScriptsAreToldWhatCanNotBe) {
  check({
      {"b.mood = -1 local sad = b.mood b.mood = 'glad' return sad, b.mood, Bag.Mood.calm", "[-1,30,2]"},
      {"b.mood = 3", "text:1: mood: 3 is no Mood"},
      {"Bag.most = 1", "text:1: most: is a constant"},
      {"Bag.Mood.calm = 1", "text:1: table: \"calm\" is in a table of constants"},
      {"function Bag.spill() return 1 end b:spill() return Bag.spill(), #b.numbers", "[1,0]"},
      {"local r = Runner.New() return r:say(1), r:say(1, nil), r:say('a', true, 5)", R"(["number","number","text"])"},
      {"Runner.New():say(1, {})", "text:1: say: none of its forms takes (1, a table)"},
  });
  EXPECT_EQ(machine->call("Runner.start"), std::nullopt);
}

TEST_F(Sharing, PendingJobsKeepTheirObjectUnlessItIsGone) {
  auto pass = [] {
    for (int i = 0; i < 4; ++i) the<client::FrameTimerManager>().frameHandle();
  };
  Walker::steps = 0;
  run("local r = Runner.New() Room.watched = r r:start() r:start()");
  machine->collectGarbage();
  Ref<Walker>& watched = the<Room>().watched;
  EXPECT_EQ(Callback<void()>::to<&Walker::step>(watched.get()),
            Callback<void()>::to<&Runner::step>(static_cast<Runner*>(watched.get())));
  pass();
  EXPECT_EQ(Walker::steps, 20);
  EXPECT_THROW(watched->step(), std::logic_error);

  run("rawset(_G, 'kept', Runner.New()) Room.watched = kept");
  Walker& walker = *watched;
  walker.setGone(true);
  EXPECT_EQ(run("kept:start() return Room.watched == nil, kept:say(1)"), R"([true,"number"])");
  pass();
  EXPECT_EQ(Walker::steps, 20);
  walker.setGone(false);
  EXPECT_EQ(watched, &walker);
}

}  // namespace
