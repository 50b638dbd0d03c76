// Nothing that scripts can reach may end the client, whatever they give it. The members are found through their
// descriptions, so a new class needs nothing here. SEED=7 in the environment tries other calls.

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <random>
#include <set>

#include "app/script_classes.h"
#include "core/application/game_manager.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_manager.h"
#include "engine/assets/shader.h"
#include "engine/assets/texture.h"
#include "engine/classes/classes.h"
#include "engine/device/application.h"
#include "engine/log.h"
#include "engine/scenes/template_asset.h"
#include "engine/tween/sequence.h"
#include "engine/ui/texts/label.h"
#include "packing/content_packer.h"
#include "resources/resource_manager.h"
#include "sample_folder.h"
#include "tests/client_start.h"
#include "tests/run_script.h"
#include "tests/temporary_folder.h"
#include "tests/ui_stage.h"

using namespace client;

namespace {

using Member = ClassInfo::Member;

// The pool is packed with its count n, because place 1 holds nil and a plain length would not be
// reliable. use() stores the target, name and arguments in last before it calls, so that mischief
// inside the call can destroy or repeat exactly what is in use. once() lets mischief act at most
// one time per use() and not from within other mischief, which keeps last.again() from recursing
// without end. A lazy table acts when the client reads an entry; it gives nil for numbers above 4,
// so that reading it as a list ends.
constexpr const char* carelessScript = R"(
  local last, depth = {}, 0
  local function once(mischief)  -- a script that calls itself without end is its own problem
    return function(...)
      if depth > 0 or last.done then return end
      depth, last.done = 1, true
      pcall(mischief, ...)
      depth = 0
    end
  end
  local function finish(object)
    for _, name in ipairs {"destroyNow", "kill", "dispose", "Dispose"} do pcall(function() object[name](object) end) end
  end
  local function clear(object)
    pcall(Engine.Assets.unload, object)
    Quellin.Util.ClearMemory()
  end
  local function lazy(mischief)  -- a table that does it while the client reads its entries
    mischief = once(mischief)
    return setmetatable({}, {__index = function(_, key) mischief() return type(key) == "number" and key > 4 and nil or 1 end})
  end
  local ring = {} ring[1], ring.x = ring, ring
  local nan = 0 / 0
  local pool = table.pack(nil, true, false,
    0, 1, 2, 3, -1, 50, 0.5, 1e-30, 2147483647, -2147483648, math.maxinteger, math.mininteger, 1e30, -1e30, 1 / 0, nan,
    "", "x", "1", "red", "Label", "a/b", "1,2,3", "http://127.0.0.1:1/x", "{0}%s[ff0000]中\n", "\xff\0", ("long "):rep(200),
    {}, {1, 2, 3}, {1, 2, 3, 4}, {0, 0, 0}, {1e30, -1e30, 1e30, 1e30}, {nan, nan, nan, nan}, {{0, 0}, {9, 9}}, {"x", {}},
    {x = 1}, ring, setmetatable({}, {__index = error, __len = error, __newindex = error}),
    function() end, function() return "x", {} end, error,
    once(function() finish(last.target) end),
    once(function() last.target.node:destroyNow() end),
    once(function(given) finish(given) end),
    once(function() Engine.Node.find("MainUIRoot"):destroy() end),
    once(function() last.target[last.name] = nil end),
    once(function() last.again() end),
    lazy(function() finish(last.target) clear(last.target) end),
    lazy(function() for _, each in ipairs(last.arguments) do finish(each) clear(each) end end),
    lazy(function() last.target[last.name] = nil end),
    lazy(function() last.again() end))

  function pooled(place) return pool[place], place <= pool.n end
  function keep(value) pool.n = pool.n + 1 pool[pool.n] = value end

  -- The owner is a place in the pool or the name of a class; the arguments are places.
  function use(how, owner, name, ...)
    local target, arguments = pool[owner] or load("return " .. owner)(), table.pack(...)
    for i = 1, arguments.n do arguments[i] = pool[arguments[i]] end
    local function again()
      if how == "get" then return target[name] end
      if how == "set" then target[name] = arguments[1] return end
      if how == "method" then return target[name](target, table.unpack(arguments, 1, arguments.n)) end
      return target[name](table.unpack(arguments, 1, arguments.n))
    end
    last = {target = target, name = name, again = again, arguments = arguments}
    local ok, result = pcall(again)
    if ok and type(result) == "table" then pcall(function() for _ in pairs(result) do end end) end
    return ok and result or nil
  end
)";

// What outlives the process in which the trials run.
struct Notes {
  // Lies in memory shared between processes, so it holds plain arrays and pointers: the heap of a
  // string or vector would belong to the child alone. The ClassInfo pointers stay valid because
  // the classes are listed before the fork.
  struct Progress {
    bool tried, done;  // done: with an object, if the class has any
  } classes[2000];
  const ClassInfo* current;
  char lastCall[400];
  // A member that has handed out an object of some class.
  struct Source {
    // Owner and member are null for objects that the trial supplies itself.
    const ClassInfo *made, *owner;
    const Member* member;
  } sources[2000];
  size_t sourceCount;

  // An object of a derived class will do as well, so the first source whose class is info or
  // derives from it is taken.
  const Source* sourceOf(const ClassInfo& info) const {
    auto found = std::find_if(sources, sources + sourceCount, [&](auto& each) { return each.made->isA(info); });
    return found == sources + sourceCount ? nullptr : found;
  }
  // Keeps the first way to get a class and ignores later ones, as well as anything beyond the
  // array's end.
  void add(Source source) {
    if (!sourceOf(*source.made) && sourceCount < std::size(sources)) sources[sourceCount++] = source;
  }
  bool canMake(const ClassInfo& info) const { return info.component || sourceOf(info); }
};

// One class in a fresh client with the sample's content, with an object of each other class to be given as an argument.
class Trial {
 public:
  Trial(const ClassInfo& info, unsigned seed, const TemporaryFolder& folder, Notes& notes)
      : info_(info), notes_(notes), random_(seed) {
    the<Application>().packageStore = folder / "installed";
    the<Application>().writableFolder = the<Application>().temporaryFolder = folder / "data";
    listAllScriptClasses();
    // Gives the expression by which a script reaches the class: the name Node in the table Engine
    // becomes "Engine.Node".
    for (auto& [name, table] : the<LuaBinder>().immediate)
      paths_[name] = table ? fmt::format("{}.{}", table, name) : name;
    ResourceManager::Instance();
    startScripts();
  }

  // Plans the calls first and shuffles them: 20 of the constructor, 12 of each own member that
  // takes a value, 3 of each other own member and 1 of each inherited one. The inherited members
  // get their full share in the trial of their own class.
  void run() {
    std::vector<const Member*> plan(info_.constructor.forms.empty() ? 0 : 20, &info_.constructor);
    for (auto* each = &info_; each; each = each->base ? &each->base() : nullptr) {
      for (auto& member : each->members) {
        const size_t times = each != &info_ ? 1 : member.set || member.parameters() ? 12 : 3;
        if (member.get || !member.forms.empty()) plan.insert(plan.end(), times, &member);
      }
    }
    std::shuffle(plan.begin(), plan.end(), random_);
    size_t self = 0;
    for (const Member* member : plan) {
      // A call may have ended or restarted the scripts. All places then belong to a pool that no
      // longer exists, so the object must be made anew too.
      if (!scripts_ || scripts_->ended()) startScripts(), self = 0;
      // An object that is gone is replaced only about half of the time, so some calls also go to
      // dead ones.
      if (!self || (pool_[self].isNone() && oneIn(2))) self = make(info_, stageNode());
      use(info_, self, *member, oneIn(6));
      if (oneIn(8)) live(pool_[self].get<Component>());
    }
    passFrames(3, 0.3);
  }

 private:
  bool oneIn(size_t count) { return random_() % count == 0; }
  // A call that fails gives an empty list, so callers must check before they take a result.
  static Value::List lua(const char* function, const Value::List& arguments) {
    return the<LuaManager>().CallFunction(function, arguments).value_or(Value::List{});
  }

  // ---- what there is to give

  void startScripts() {
    if (!the<LuaManager>().isRunning()) GameManager::Instance().Init();
    runScript(carelessScript);
    scripts_ = the<LuaManager>().GetLuaTable("_G");
    // The entry at 0 is a filler that makes the indexes equal to Lua's. It also leaves 0 free to
    // mean "no object".
    pool_ = {Value()};  // places count from 1
    fitting_.clear();
    // Asks for places 1, 2 and so on, as size() is always the next one. The second result marks
    // the end, because the value itself may be nil.
    for (Value::List found; (found = lua("pooled", {pool_.size()})).at(1) == true;) pool_.push_back(found[0]);
    for (Object* asset : std::initializer_list<Object*>{&stage_.atlas, &texture_, &shader_, &template_}) give(asset);
    Node& store = the<Scenes>().make("store");
    store.setActive(false);
    // Classes without a known source yield nothing here; the others put one object each into the
    // pool.
    for (auto source : ClassInfo::all()) make(source(), store);
    for (int i = 0; i < 3; ++i) {
      Node& node = stageNode();
      for (Object* part : std::initializer_list<Object*>{&node, node.get<Sprite>(), &node.add<Label>()}) keep(part);
      // Leaves a node and its parts in the pool that are on their way out, to be given as
      // arguments like the rest.
      if (i == 0) node.destroy();
    }
  }

  // What scripts only get out of packages.
  void give(const Value& object) {
    auto* info = the<Classes>().of(*object.get<Object>());
    given_[info] = keep(object);
    notes_.add({info, nullptr, nullptr});
  }

  // Appends to the script's pool and to its copy here. Both must grow together, since a place is
  // an index into either.
  size_t keep(const Value& value) {
    lua("keep", {value});
    pool_.push_back(value);
    return pool_.size() - 1;
  }

  // One that fingers can reach, with children, in a list.
  Node& stageNode() {
    // Mischief can destroy the root, which empties the Ref, so a new one is made when needed.
    if (!root_) root_ = &the<Scenes>().make("MainUIRoot");
    Node& list = root_->addChild("list");
    list.add<Panel>();
    Node& node = stage_.button(list, "x", {0, 0}).node();
    for (float y : {0, -50}) stage_.sprite(node, "cell", {0, y});
    return node;
  }

  // Its place in the pool; 0 when there is no known way to get one.
  size_t make(const ClassInfo& info, Node& node, int depth = 0) {
    // A component is simply added to the node. Anything else comes from its known source, whose
    // owner may have to be made first in the same way; at a depth of 4 the search gives up with 0.
    if (info.component) return keep(&node.add(*info.component));
    auto* source = notes_.sourceOf(info);
    if (!source || depth > 3) return 0;
    if (!source->member) return given_[source->made];
    const size_t owner = source->member->ofClass ? 0 : make(*source->owner, node, depth + 1);
    // The arguments are random, so one call may give nothing or an object of another class; hence
    // several attempts and the check of the class.
    for (int attempt = 0; attempt < 10; ++attempt) {
      const size_t made = use(*source->owner, owner, *source->member, false, true);
      if (made && info.isClassOf(*pool_[made].get<Object>())) return made;
    }
    return 0;
  }

  // Leaves out the filler: a pool of size 5 gives places 1 to 4.
  size_t anyPlace() { return 1 + random_() % (pool_.size() - 1); }
  size_t placeFor(const ClassInfo::Form& form, size_t parameter) {
    // The pool is searched once for each form and parameter, and the result is kept until the
    // scripts start again. Objects added later are therefore not among the fitting places.
    auto [places, isNew] = fitting_.try_emplace({&form, parameter});
    for (size_t place = 1; isNew && place < pool_.size(); ++place) {
      if (form.fit(parameter, pool_[place]) > ClassInfo::forced) places->second.push_back(place);
    }
    return places->second.empty() ? anyPlace() : places->second[random_() % places->second.size()];
  }
  size_t placeLike(const Value& present) {  // a field does not say what it takes
    auto kindOf = [](const Value& value) {
      using enum Value::Kind;
      const auto kind = value.kind();
      if (kind == int32 || kind == int64) return number;
      return kind == point || kind == list || kind == table ? scriptTable : kind;
    };
    // An empty field gives no hint of its type, so a function or an object is tried with equal
    // chance.
    const auto wanted = !present.isNone() ? kindOf(present) : oneIn(2) ? Value::Kind::function : Value::Kind::object;
    size_t place = anyPlace();
    // The pool may hold nothing of the wanted kind, so after 200 draws the last one is used as it
    // is.
    for (int attempt = 0; attempt < 200 && kindOf(pool_[place]) != wanted; ++attempt) place = anyPlace();
    return place;
  }

  // ---- the calls

  // Gives the place of the object that came back, if any.
  size_t use(const ClassInfo& info, size_t self, const Member& member, bool wrongly, bool onlyRead = false) {
    // A member of the class itself is called through the class's name where scripts have one,
    // otherwise through an object. The script tells the two apart: a number is a place, a text is
    // an expression to load.
    const bool byClass = member.ofClass && paths_.contains(info.name);
    if (!byClass && !self) return 0;
    const Value owner = byClass ? Value(paths_[info.name]) : Value(self);
    std::vector<size_t> places;
    if (member.get) {
      // Reads before it writes, because the present value shows what kind of value to write. With
      // onlyRead the field stays untouched, as make() merely wants the object in it.
      const Value present = call("get", info, owner, member, {});
      if (onlyRead || !member.set) return found(present, info, member);
      places.push_back(wrongly ? anyPlace() : placeLike(present));
      call("set", info, owner, member, places);
      return found(present, info, member);
    }
    auto& form = member.forms[random_() % member.forms.size()];
    for (size_t i = 0; i < form.parameters; ++i) places.push_back(wrongly ? anyPlace() : placeFor(form, i));
    // Changes the number of arguments too: from two places it makes none to three, and an added
    // one is place 1, which is nil.
    if (wrongly && oneIn(3)) places.resize(random_() % (places.size() + 2), 1);
    return found(call(member.ofClass ? "function" : "method", info, owner, member, places), info, member);
  }

  Value call(const char* how, const ClassInfo& info, const Value& owner, const Member& member,
             const std::vector<size_t>& places) {
    Value::List arguments{how, owner, member.name};
    lastCall_ = fmt::format("{} {}.{}", how, info.name, member.name);
    for (size_t place : places) {
      arguments.push_back(place);
      lastCall_ += fmt::format(", #{} {:.30}", place, pool_[place].inWords());
    }
    // Written down before the call, since afterwards the process may no longer exist to tell what
    // it did.
    note(lastCall_);
    auto results = lua("use", arguments);
    return results.empty() ? Value() : results.front();
  }

  size_t found(const Value& result, const ClassInfo& owner, const Member& member) {
    const ClassInfo* made = result.get<Object>() ? the<Classes>().of(*result.get<Object>()) : nullptr;
    if (!made) return 0;
    // A source must not need the very thing it provides. A Node got from another Node does not
    // count, while one from a member of the class, or from an owner that can be made otherwise,
    // does.
    const bool isIndependent = member.ofClass || (notes_.canMake(owner) && !made->isA(owner));
    if (isIndependent) notes_.add({made, &owner, &member});
    return keep(result);
  }

  // What a call has set up shows in the frames behind it.
  void live(Ref<Component> touched) {
    // The Ref is empty if the object has gone or is no component. Nothing is touched then, and a
    // single frame passes.
    note("the frames after " + lastCall_);
    if (touched && oneIn(2)) oneIn(2) ? the<Hand>().tap(touched->node()) : the<Hand>().drag(touched->node(), {30, 60});
    passFrames(touched ? 3 : 1, 0.1);
  }

  void note(const std::string& what) { std::snprintf(notes_.lastCall, sizeof notes_.lastCall, "%s", what.c_str()); }

  const ClassInfo& info_;
  Notes& notes_;
  std::mt19937 random_;
  Texture texture_;
  Shader shader_;
  TemplateAsset template_;
  UiStage stage_;
  Ref<Node> root_ = &stage_.root;
  std::map<std::string, std::string> paths_;  // of the classes that scripts see by name
  std::shared_ptr<ScriptTable> scripts_;      // ends when they restart
  std::vector<Value> pool_;                   // as in the script
  std::map<std::pair<const ClassInfo::Form*, size_t>, std::vector<size_t>> fitting_;
  std::map<const ClassInfo*, size_t> given_;
  std::string lastCall_;
};

// Those that have not been tried. Objects that only another class hands out are tried again once that is known.
void tryClasses(const std::vector<const ClassInfo*>& classes, unsigned seed, const TemporaryFolder& folder,
                Notes& notes) noexcept {
  std::filesystem::current_path(folder.path());
  // Goes round until a whole pass tries nothing new, because each trial may reveal a source for a
  // class that was passed over earlier.
  for (bool again = true; std::exchange(again, false);) {
    for (size_t i = 0; i < classes.size(); ++i) {
      const ClassInfo& info = *classes[i];
      auto& [tried, done] = notes.classes[i];
      const bool isReady = !info.isClassOf || notes.canMake(info);
      if (done || (tried && !isReady)) continue;
      // Set before the trial, so that the next process does not repeat a class that ended this
      // one. A class tried without an object gets one more trial once there is a way to make it.
      tried = again = true;
      done = isReady;
      notes.current = &info;
      // Two limits, renewed for each class: this one ends a trial that spins, and the alarm, in
      // real time, ends one that sleeps. Both signals kill the process by default.
      const itimerval patience{.it_interval = {}, .it_value = {.tv_sec = 10, .tv_usec = 0}};  // of processor time
      setitimer(ITIMER_PROF, &patience, nullptr);
      alarm(100);
      // The name is mixed into the seed, so each class has its own random sequence, whatever its
      // place in the list.
      Trial(info, seed + unsigned(std::hash<std::string>()(info.name)), folder, notes).run();
    }
  }
}

TEST(CarelessScripts, CannotEndTheClient) {
  const unsigned seed = std::getenv("SEED") ? unsigned(std::atoi(std::getenv("SEED"))) : 1;
  // Shared memory, so the parent can read what a child wrote before it died. A private mapping
  // would leave it the empty notes.
  auto& notes = *new (mmap(nullptr, sizeof(Notes), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Notes{};
  TemporaryFolder folder;
  std::vector<const ClassInfo*> classes;
  {
    // These services end with the block, before the fork, and each trial sets up a client of its
    // own.
    Services services;
    packContent(sampleFolder / "content", folder / "installed/vhResources");
    listScriptClasses();  // some rooms add members to the classes of others
    for (auto source : ClassInfo::all()) classes.push_back(&source());
  }
  std::ranges::sort(classes, {}, &ClassInfo::name);
  ASSERT_LE(classes.size(), std::size(notes.classes));

  // In another process, so that each death is told and the remaining classes are still tried.
  for (int status = -1; status != 0;) {
    // Empties the output buffers first, or the child would hold a copy of unprinted text and could
    // print it again.
    std::fflush(nullptr);
    const pid_t child = fork();
    // _exit leaves out destructors and exit handlers, so the child does not clean up the folder
    // that the parent and later children still use.
    if (child == 0) tryClasses(classes, seed, folder, notes), _exit(0);
    // Without a current class the child died before its first trial. The next would do the same,
    // so the test stops here instead of looping.
    ASSERT_TRUE(child > 0 && waitpid(child, &status, 0) == child && notes.current);
    EXPECT_EQ(status, 0) << "SEED=" << seed << ", trying " << notes.current->name << ": " << notes.lastCall;
  }

  for (auto* info : classes) {
    const bool needsOne = !std::ranges::all_of(info->members, &Member::ofClass);
    if (needsOne && !notes.canMake(*info)) fmt::print("No script got hold of a {}\n", info->name);
  }
  // If hardly any objects were found, the trials would pass without having tried much. These two
  // classes stand for a search that works.
  EXPECT_TRUE(notes.canMake(classInfo<Sequence>()) && notes.canMake(classInfo<Node>()))
      << "the search itself is broken";
}

}  // namespace
