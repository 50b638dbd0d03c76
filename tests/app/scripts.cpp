/*
 * Drives the client's Lua side from C++: most tests write their scripts into a map of texts, start
 * the game manager on it, cause notifications, frames or restarts, and compare what the scripts
 * printed or answer. The log is emptied at each reading, so an expectation covers only what came
 * since the one before. A restart asked for by a running script waits for the next frame, while
 * one asked for from C++ with no script running happens at once, and this decides where a test
 * must pass a frame before it looks.
 */
#include <gtest/gtest.h>

#include "app/phone/upload_form.h"
#include "app/script_classes.h"
#include "core/application/game_manager.h"
#include "core/environment/runtime_environment.h"
#include "core/hub/app_facade.h"
#include "core/scripts/behaviour_delegate.h"
#include "core/scripts/lua_binder.h"
#include "core/scripts/lua_manager.h"
#include "core/scripts/lua_util.h"
#include "core/scripts/scripts.h"
#include "core/scripts/win_param.h"
#include "core/tables/config_manager.h"
#include "engine/classes/class.h"
#include "engine/classes/classes.h"
#include "engine/device/phone_host.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/script/script_log.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/widgets/sprite.h"
#include "engine/urls/url_transport.h"
#include "net/proto/proto_factory.h"
#include "packing/content_packer.h"
#include "resources/loading/load_manager.h"
#include "resources/resource_manager.h"
#include "sample_folder.h"
#include "tests/run_script.h"
#include "tests/script_texts.h"
#include "tests/stepping.h"
#include "tests/temporary_folder.h"
#include "ui/windows/popup_util.h"

using namespace client;

namespace {

// What the scripts printed since the last time.
std::string printed() {
  // Lines about the time spent registering types are left out, as they would not match a fixed
  // text. The clearing drops them too.
  std::string all;
  for (auto& line : the<ScriptLog>().lines()) {
    if (!line.text.starts_with("Register lua type cost time")) all += line.text + "\n";
  }
  the<ScriptLog>().clear();
  return all;
}

class ScriptsTest : public testing::Test {
 protected:
  ScriptsTest() { listScriptClasses(); }

  // The first script, written by the test. It may leave out Main.
  void start(const std::string& script) {
    texts["System.Main"] = "function Main() end " + script;
    setScriptTexts(texts);
    GameManager::Instance().Init();
  }
  // Only the boolean true will do; nil or another value that Lua takes for true fails.
  static bool isTrue(const std::string& question) { return runScript("return " + question) == true; }

  // Kept for the whole test, so a test can add texts before start or change them between two
  // restarts.
  std::map<std::string, std::string> texts{{"lang", ""}, {"errorCode", ""}, {"toolIcon", ""}, {"common", "{}"}};
  Stepped stepped;
};

TEST_F(ScriptsTest, OfTheSampleHearOfEverything) {
  TemporaryFolder folder;
  the<Application>().packageStore = folder.path();
  packContent(sampleFolder / "content", folder / "vhResources");
  ResourceManager::Instance();
  GameManager::Instance().Init();
  EXPECT_EQ(printed(), "Main()\n");

  the<Scenes>().tellFocus(false);
  the<Scenes>().tellPause(true);
  // The changed orientation is noticed during the frame, so both settings come before it.
  GameManager::Instance().checkOrientation = true;
  the<Application>().orientation = Orientation::Portrait;
  passFrames();
  the<LuaUtil>().AddNotityListener("lvlUp");
  // The null pointer reaches the script as nil and keeps its place among the arguments.
  AppFacade::Instance().SendNotificationEx("lvlUp", 5, "x", nullptr);
  EXPECT_TRUE(LuaUtil::canPutInto("207000001") && LuaUtil::canPutInto("5") && !LuaUtil::IsCrossServer());
  EXPECT_EQ(printed(), R"(Game.OnApplicationFocus(false)
Game.OnApplicationPause(true)
PanelManager.OnOrientationChange(Portrait)
GDispatchNotifyToLua(lvlUp, 5, x, nil)
)");
  GameManager::Instance().Reload();  // the new resource manager is younger than the application object
  EXPECT_EQ(printed(), "Res Manager module destroy\nMain()\n");
  the<Scenes>().beforeEnd();
  EXPECT_EQ(printed(), "Res Manager module destroy\nGame.OnDestroy()\n");
}

TEST_F(ScriptsTest, ErrorsEndAtTheirCall) {
  start(R"(
    function Fail() error("no luck") end
    function Echo(x) return x end)");
  // The last argument is the answer when none can be had: for a result that is no int, for a
  // missing function and for an error. The first two are no failures in the log; the error is.
  EXPECT_EQ(Scripts::ask<int>("Echo", {4}, -1), 4);
  EXPECT_EQ(Scripts::ask<int>("Echo", {"four"}, -1), -1);
  EXPECT_EQ(Scripts::ask<int>("Missing", {}, -1), -1);
  EXPECT_EQ(the<Log>().failures, 0u);

  EXPECT_EQ(Scripts::ask<int>("Fail", {}, -1), -1);
  // Fetches the function itself out of _G as a C++ callback, to show that an error ends there too,
  // with false as the answer. With the call before it, that makes two logged failures.
  auto hook = Scripts::ask<Callback<bool()>>("rawget", {the<LuaManager>().GetLuaTable("_G"), "Fail"});
  EXPECT_FALSE(hook());
  EXPECT_EQ(the<Log>().count("no luck"), 2u);
  EXPECT_EQ(the<Log>().failures, 2u);
}

TEST_F(ScriptsTest, NotificationsGoBothWaysButNeverBack) {
  start(R"(
    LuaUtil.AddNotityListener("a")
    function GDispatchNotifyToLua(...) print(...) end)");
  std::vector<Value> got;
  // Keeps a reference to the test's list, because the facade takes the mediator itself over and
  // the test has no other way to see what it got.
  struct Witness : Mediator {
    explicit Witness(std::vector<Value>& got) : Mediator("Witness"), got(got) {}
    std::vector<std::string> ListNotificationInterests() const override { return {"a"}; }
    void HandleNotification(const Notification& notification) override { got.push_back(notification.body); }
    std::vector<Value>& got;
  };
  AppFacade::Instance().RegisterMediator(std::make_unique<Witness>(got));
  AppFacade::Instance().SendNotification("a", Table{{"id", 5}});
  AppFacade::Instance().SendNotification("b");
  // Compares only the start, since the address that follows differs from run to run.
  EXPECT_TRUE(printed().starts_with("a\ttable: "));

  // With true as third argument a text that is a whole number becomes one: "42" arrives as int32.
  // With false it stays text, and "4.5" stays text even with true. got[0] holds the table sent
  // from C++, so these begin at 1.
  the<LuaManager>().CallFunction("LuaUtil.SendNotification", {"a", "42", true});
  the<LuaManager>().CallFunction("LuaUtil.SendNotification", {"a", "42", false});
  EXPECT_EQ(got[1].kind(), Value::Kind::int32);
  EXPECT_EQ(got[2], "42");
  the<LuaManager>().CallFunction("LuaUtil.SendNotification", {"a", "4.5", true});
  EXPECT_EQ(got[3], "4.5");
  // The scripts listen for "a" as well, but what they send themselves is not told to them.
  EXPECT_EQ(printed(), "");
}

TEST_F(ScriptsTest, ThatRestartThemselvesGoOnUntilTheNextFrame) {
  start(R"(
    count = 0
    LuaUtil.AddNotityListener("restart")
    function GDispatchNotifyToLua() GameManager.Instance:Reload() GameManager.Instance:Init() print("still here") end)");
  // Marks the running scripts: their text sets count to 0, so 1 means the old ones still run and 0
  // means new ones have started.
  the<LuaManager>().CallFunction("rawset", {the<LuaManager>().GetLuaTable("_G"), "count", 1});
  auto held = the<LuaManager>().GetLuaTable("LuaUtil");
  auto named = the<LuaManager>().GetLuaFunction("tostring");
  AppFacade::Instance().SendNotification("restart");
  // Printed after both Reload and Init, so the function ran on to its end in the old scripts.
  EXPECT_EQ(printed(), "still here\n");
  EXPECT_TRUE(isTrue("count == 1"));
  passFrames();
  EXPECT_TRUE(isTrue("count == 0"));
  // A table belongs to the scripts it came from and ends with them, whereas a function fetched by
  // name is looked up again.
  EXPECT_TRUE(held->ended());
  EXPECT_EQ(named->call(std::array{Value(5)}).front(), "5") << "a function by name is that of the new scripts";
  AppFacade::Instance().SendNotification("restart");
  EXPECT_EQ(printed(), "still here\n") << "whoever asked for a notification still gets it";

  // The added text runs after count = 0 and so wins. The restart asked for by the last
  // notification has not had its frame yet; the Reload from C++ does not wait for one.
  texts["System.Main"] += " count = 2";
  setScriptTexts(texts);
  GameManager::Instance().Reload();
  EXPECT_TRUE(isTrue("count == 2")) << "at once, when no script waits";
}

TEST_F(ScriptsTest, WaitForTheirRestartAlsoInsideAMetamethod) {
  start(R"(
    local function restart() GameManager.Instance:Reload() print("still here") end
    Lazy = setmetatable({}, {__index = restart})
    function Drop() setmetatable({}, {__gc = restart}) end)");
  auto& scripts = the<LuaManager>();
  // Three ways to run a script function without calling it: a path that leads to a missing key, a
  // missing key read through a handle, and a finalizer. Drop leaves a table that nobody holds, so
  // LuaGC runs its __gc.
  const std::function<void()> ways[] = {[&] { scripts.GetLuaTable("Lazy.part"); },
                                        [&] { scripts.GetLuaTable("Lazy")->get("part"); },
                                        [&] { scripts.CallFunction("Drop"), scripts.LuaGC(); }};
  for (auto& way : ways) {
    // Fetched anew in each round, since the round before ended the scripts that the last handle
    // belonged to.
    auto held = scripts.GetLuaTable("Lazy");
    way();
    EXPECT_EQ(printed(), "still here\n");
    // The handle must outlast the call that asked for the restart and end only with the frame.
    EXPECT_FALSE(held->ended());
    passFrames();
    EXPECT_TRUE(held->ended());
  }
}

TEST_F(ScriptsTest, ChangeTheClientsListsOfWindowsInPlace) {
  const Ref<Node> window = &the<Scenes>().make("bag");
  start(R"(
    table.insert(PopupUtil.openWinNameList, Engine.Node.find("bag"))
    windows = ModuleConfig.getInstance()
    windows.moduleDic.k = 1)");
  // The script's table.insert has changed the C++ list itself; a copy handed to the script would
  // leave this list empty.
  EXPECT_EQ(the<PopupUtil>().openWinNameList, std::vector{window});
  EXPECT_TRUE(isTrue("windows:getModule('k') == 1 and not windows:isOpenModule('k')"));
  // If removeModule returns nothing, Lua goes on to the right side of the or, which checks that
  // the entry is gone.
  EXPECT_TRUE(isTrue("windows:removeModule('k') or next(windows.moduleDic) == nil"));
}

TEST_F(ScriptsTest, NeedNotKeepWhatLoadsAPictureForThem) {
  the<UrlTransport>().script = [](const UrlRequest&, UrlAnswer& answer) {
    answer.done = true;
    // The length is given because the text contains zero bytes; without it, assign would stop at
    // the first.
    answer.bytes.assign("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\1\0\0\0\1", 24);
  };
  // Nobody keeps the new DownLoadImage. The collection after the call would take it before its
  // picture came, and the one in the callback while it is at work, unless the client holds it.
  start(R"(
    DownLoadImage.New(Engine.Node.New():add("TexturePicture")):setUrl("http://a/b.png", 2, function()
      collectgarbage()
      print("shown")
    end)
    collectgarbage())");
  // The load manager is stepped by hand after each frame.
  for (int i = 0; i < 4; ++i) passFrames(), the<LoadManager>().OnFrame();
  EXPECT_EQ(printed(), "shown\n");
}

TEST_F(ScriptsTest, GetTheRemainingClassesOnePerFrame) {
  start("");
  EXPECT_TRUE(isTrue("Sprite ~= nil and Quellin.GlobalVar.fps == 60 and Typewriter == nil"));
  the<LuaManager>().SecondBind();
  for (auto [name, table] : the<LuaBinder>().deferred) {
    // The table itself may not be there before its first class, hence the "or {}". For a null
    // table and the name Typewriter the question is "(_G or {}).Typewriter ~= nil".
    const std::string isThere = fmt::format("({} or {{}}).{} ~= nil", table ? table : "_G", name);
    // Missing just before the frame and there just after it: together these show one class a
    // frame, in the order of the list.
    EXPECT_FALSE(isTrue(isThere)) << name << " comes before its turn";
    passFrames();
    EXPECT_TRUE(isTrue(isThere)) << name;
  }
  EXPECT_TRUE(the<Log>().has("SendBindFinish---"));
  GameManager::Instance().Reload();
  EXPECT_TRUE(isTrue("Typewriter == nil"));
  // SecondBind is not called again: after the restart the deferred classes must come by
  // themselves, and this many frames are enough for Typewriter.
  passFrames(110);
  EXPECT_TRUE(isTrue("Typewriter ~= nil")) << "also after a restart";
}

TEST_F(ScriptsTest, LiveOnNodes) {
  auto make = [](const char* name, const char* type = "Ui.Window") -> BehaviourDelegate& {
    Node& node = the<Scenes>().make(name);
    // Inactive while it is filled in, so the delegate does not begin before its type, keys and
    // values are set.
    node.setActive(false);
    auto& delegate = node.add<BehaviourDelegate>();
    delegate.DelegatType = type;
    // There is one key more than there are values, which must do no harm. mTransform shows that a
    // listed value wins over the field of that name.
    delegate.Keys = {"title", "mTransform", "more"};
    delegate.Values = {"Bag", "replaced"};
    node.setActive(true);
    return delegate;
  };
  // Made before there are any scripts, so its calls have to wait until these have started.
  auto& early = make("early");
  start(R"(
    Ui = {Window = {New = function() return {} end}}
    function __InvokeSceneBehaviour(o, code) print(o.mSceneObject.name, o.title, o.mTransform, code) end)");
  passFrames();
  EXPECT_EQ(printed(), "early\tBag\treplaced\t1\nearly\tBag\treplaced\t4\nearly\tBag\treplaced\t2\n");
  // Destroyed before its first frame: it gets 1 and 4 at once, then 8 and 16 when the frame
  // passes, but never the 2 that early got.
  make("late").destroy();
  early.setEnabled(false);
  // Misspelt on purpose. The missing class is reported in the scripts' log with the node's name,
  // and the others go on.
  make("strange", "Ui.Windwo");
  passFrames();
  EXPECT_EQ(printed(), R"(late	Bag	replaced	1
late	Bag	replaced	4
early	Bag	replaced	8
There is no class Ui.Windwo for the node "strange"
late	Bag	replaced	8
late	Bag	replaced	16
)");
}

TEST_F(ScriptsTest, TakeOverTheNodesOfThoseBefore) {
  // New prints whether the node "window" is without a script object at that moment. After the
  // restart this is true for window's own turn and false for shy's, which comes later.
  start(R"(
    Window = {New = function()
      print("New", Engine.Node.find("window"):get("BehaviourDelegate").mObject == nil)
      return {}
    end}
    function __InvokeSceneBehaviour(o, code)
      print(o.mSceneObject.name, code)
      if o.mSceneObject.name == "shy" and code == 1 then o.mSceneObject.active = false end
    end)");
  for (const char* name : {"window", "closing", "shy"})
    the<Scenes>().make(name).add<BehaviourDelegate>().DelegatType = "Window";
  Ref shy = the<Scenes>().find("shy");
  passFrames();
  // shy switched itself off during its first call, so it is switched on again to be among the
  // active nodes at the restart.
  shy->setActive(true);
  printed();
  // The node is still waiting to be destroyed when the scripts restart, and the new ones must not
  // get it: no call for it is printed.
  the<Scenes>().find("closing")->destroy();
  GameManager::Instance().Reload();
  passFrames(2);
  // shy gets only 1, because it switches itself off in that call and so misses 4 and 2.
  EXPECT_EQ(printed(), "New\ttrue\nwindow\t1\nwindow\t4\nwindow\t2\nNew\tfalse\nshy\t1\n");
}

TEST_F(ScriptsTest, ReadTheirOwnTables) {
  auto& tables = the<ConfigManager>();
  setScriptTexts(texts);
  // Builds the package from the map as it is when opened, so changes to texts show at the next
  // opening.
  the<LuaLoader>().openPackage = [this](const std::string&) { return packageOf(texts); };
  texts["sound"] = "1";
  // Leaves "1" with the tables before any script runs; the start must not go on using it.
  tables.getMiniJson("sound", true);  // a tap on the loading screen
  // The finalizer runs at the latest when these scripts are closed, and reads the table again in
  // the middle of the restart. What it reads then must not outlive the restart: afterwards the
  // answer has to be 3.
  texts["System.Main"] = R"(
    function Main() end
    local tables = Quellin.ConfigManager.getInstance()
    setmetatable({}, {__gc = function() tables:getMiniJson("sound", true) end}))";
  texts["sound"] = "2";
  GameManager::Instance().Init();
  EXPECT_EQ(tables.getMiniJson("sound", true).integer(), 2);
  texts["sound"] = "3";
  GameManager::Instance().Reload();
  EXPECT_EQ(tables.getMiniJson("sound", true).integer(), 3);
}

// Those of the records are listed in tests/records/things.cpp.
TEST_F(ScriptsTest, FindNilWhereNobodyHasSetATextOrList) {
  the<PhoneHost>().answer = [](auto&, auto&) { return true; };
  // differs reads each member, which must be nil at first, then sets it, which must last. Names
  // that end in Path get a list of points, the others "x". It returns the names that failed, so an
  // empty text means that all passed.
  start(R"(
    function widget(class) return Engine.Node.New():add(class) end
    function differs(owner, members)
      local wrong = ""
      for member in members:gmatch "[%w_]+" do
        local first = owner[member]
        owner[member] = member:find "Path$" and {{x = 1, y = 2}} or "x"
        if first ~= nil or owner[member] == nil then wrong = wrong .. member .. " " end
      end
      return wrong
    end)");
  for (auto [owner, members] : std::initializer_list<std::pair<const char*, const char*>>{
           {"RuntimeEnvironment.Instance", "centerServerUrl resServerUrl payCallback phoneModel"},
           {"SDKInterface.Instance", "CreateRoleTime"},
           {"DownLoadImage.New(widget 'TexturePicture')", "_url"},
           {"Quellin.GlobalVar", "playerWalkingPath allPlayerWalkingPath"},
           {"Quellin.BaseVo.New()", "id"},
           {"Quellin.ExitData.New()", "nickname srcCid cid"},
           {"widget 'Button'", "text groupName"},
           {"widget 'CheckBox'", "txt groupName"},
           {"widget 'TabButton'", "text groupName"},
           {"widget 'CustomInlayButton'", "atlasName"},
           {"widget 'UICenterOnChild_My'", "functionName"},
       }) {
    EXPECT_EQ(runScript(fmt::format("return differs({}, '{}')", owner, members)).inWords(), "\"\"") << owner;
  }
}

TEST_F(ScriptsTest, DoWhatTheyWantInTheirOwnLoops) {
  // The routines are those of the sample, not a copy written for the test.
  texts["Routine"] = readFile(sampleFolder / "content/Lua/Base/Routine.lua");
  // once is entered both for each frame and for later, and removes itself on its first call.
  start(R"(
    local Routine, looper = require "Routine", LuaLooper.Instance
    local function once() print("once") looper:remove(once) end
    looper:eachFrame(once)
    looper:callLater(once, 0.1)
    looper:eachFrame(function() if count == 1 then error("it fails") end end)
    Routine.start(function(name)
      for i = 1, 2 do print(name, i) Routine.wait(0.1) end
      error("and ends")
    end, "step"))");
  EXPECT_EQ(printed(), "step\t1\n");
  passFrames(2);
  EXPECT_EQ(printed(), "once\n");
  passFrames(5);
  // The second step shows that the wait of 0.1 seconds is over, so the later call of once would
  // have been due as well. It is not printed: the removal took both entries.
  EXPECT_EQ(printed(), "step\t2\n");
  EXPECT_TRUE(the<Log>().has("and ends"));
}

TEST_F(ScriptsTest, FailWithoutHarm) {
  start(R"(
    LuaUtil.AddNotityListener("fail")
    function GDispatchNotifyToLua() error("no hero") end
    PackData = {GetLeftCountById = function(id) return ({a = 0.9, b = 1, c = print})[id] or error("lost") end})");
  AppFacade::Instance().SendNotification("fail");
  EXPECT_TRUE(the<Log>().has("no hero"));
  // None of these counts as one: 0.9 is less, print is no number and d raises an error. Only b,
  // with exactly 1, is accepted.
  EXPECT_FALSE(LuaUtil::canPutInto("a") || LuaUtil::canPutInto("c") || LuaUtil::canPutInto("d"));
  EXPECT_TRUE(LuaUtil::canPutInto("b"));
  EXPECT_TRUE(the<Log>().has("System.Main:4: lost"));
  EXPECT_THROW(start("Main = nil"), std::exception);
  EXPECT_THROW(start("error('x')"), std::exception);
  // After two starts that threw, an ordinary one must still succeed.
  start("");
}

TEST_F(ScriptsTest, OpenWindowsForTheClient) {
  start("function show(param) local d = param:GetTable() d.callback() return d.title, param.winName end");
  Value param;
  // Catches the parameter that the client sends along with menuOpen, so that the test can hand it
  // to a script as a window would get it.
  struct Witness : Mediator {
    explicit Witness(Value& param) : Mediator("Witness"), param(param) {}
    std::vector<std::string> ListNotificationInterests() const override { return {"menuOpen"}; }
    void HandleNotification(const Notification& notification) override { param = notification.body; }
    Value& param;
  };
  AppFacade::Instance().RegisterMediator(std::make_unique<Witness>(param));
  int clicks = 0;
  LuaUtil::ShowTipsWindow(
      {.content = "Quit?", .callback = [&] { ++clicks; }, .title = "Title", .isReconnectionTips = true});
  // show calls the callback through the table, which runs the C++ lambda once. The flag for
  // reconnection decides the window's name.
  EXPECT_EQ(the<LuaManager>().CallFunction("show", {param}), (Value::List{"Title", "ReconnectionTipsWindow"}));
  EXPECT_EQ(clicks, 1);
  // The number 3 is turned into text for tabIdx, and a number in third place is the action. A
  // table there is refused with an error.
  EXPECT_TRUE(isTrue("WinParam.New('Bag', 3).tabIdx == '3' and WinParam.New('Bag', 'x', 2).action == 2"));
  EXPECT_TRUE(isTrue("not pcall(WinParam.New, 'Bag', 1, {x = 1})"));
}

// The table that they hand over runs a function of theirs while the client reads it.
TEST_F(ScriptsTest, MayEndWhatACallOfTheirsIsUsing) {
  // The first key that the client reads ends the object it is working on and collects garbage. The
  // flag keeps this from happening twice, and returning it proves that the table was read at all.
  start(R"(
    function misuse(object, finish, use)
      local ended = false
      use(object, setmetatable({}, {__index = function(_, key)
        if not ended then finish(object) Quellin.Util.ClearMemory() ended = true end
        return key == "x" and 1 or 0
      end}))
      return ended
    end)");
  EXPECT_TRUE(isTrue("misuse(Engine.Texture.New(4, 4), Engine.Assets.unload, function(t, r) t:readPixels(r) end)"));
  the<LuaManager>().SecondBind();
  passFrames(80);  // for its classes; the next call adds a component to the node
  EXPECT_TRUE(
      isTrue("misuse(Engine.Node.New(), function(n) n:destroyNow() end, function(n, to) "
             "ScaleTransition.begin(n, 1, to) end)"));
  // Gives anything still at work on the destroyed node the chance to run.
  passFrames(3);
}

TEST_F(ScriptsTest, WriteAndReadMessagesAsTables) {
  texts["walk"] = R"({"step_list": [{}, {"pixel_x": 2}]})";
  // In endless every power of two is filled, so a search for the length by doubling runs very far
  // though there are few entries; encoding must stop at the first gap, which is 3. crowd holds one
  // empty table 100000 times, since only the first round makes a new one.
  start(R"(
    function copy(id, message) return messages.decode(id, messages.encode(id, message)) end
    function fail(...) return select(2, pcall(messages.encode, ...)) end
    endless = {[5] = {}, [9] = {}}  -- as `#` counts
    for i = 0, 62 do endless[1 << i] = {} end
    crowd = {}
    for i = 1, 100000 do crowd[i] = crowd[1] or {} end)");
  // Each text is a question that must be true. 9007199254740993 is 2^53 + 1, which a double cannot
  // hold, so it shows that whole numbers stay whole. The bytes 8 and 1 are field 1 as a varint, (1
  // << 3) | 0, and its value. The fail questions expect the path to the wrong field in the error.
  for (const char* question : {
           "#copy('Proto10400109', {step_list = {{pixel_x = 1.5}, {}}}).step_list == 2",
           "copy(10400109, {step_list = {{pixel_x = 1.5}, {}}}).step_list[1].pixel_x == 1.5",
           "copy(10400109, {arrive_tick = 8 / 2}).arrive_tick == 4 and #copy(10400109, {}).step_list == 0",
           "copy(10200006, {voice_id = 9007199254740993}).voice_id == 9007199254740993",
           "fail(10200006, {voice = 1}) == 'encode: Proto10200006 has no field \"voice\"'",
           "fail(10400109, {step_list = {{pixel_x = 'far'}}}) == 'encode: step_list: pixel_x: \"far\" is no number'",
           "fail(10400109, {step_list = 5}) == 'encode: step_list: 5 is no table'",
           "#copy(10400109, {step_list = {}}).step_list == 0",
           "copy(10400109, Quellin.ConfigManager.getInstance():getMiniJson('walk', true)).step_list[2].pixel_x == 2",
           "messages.decode(10004, copy(50200007, {msg = messages.encode(10004, {item_id = 300})}).msg).item_id == 300",
           "messages.bytes(messages.encode(10004, {item_id = 1})) == '\\8\\1'",
           "messages.decode(10004, messages.body('\\8\\2')).item_id == 2",
           "fail(5, {}) == 'encode: there is no message 5'",
           "fail(10400109, {step_list = endless}) == 'encode: step_list: none is no table'",
           "fail('ProtoTaskAward', {items = crowd}) == 'encode: items: the message is too long'",
       }) {
    EXPECT_TRUE(isTrue(question)) << question;
  }
  start("LuaUtil.AddNotityListener('a') function GDispatchNotifyToLua(name, message) print(message.voice_id) end");
  // No field is set, so the script must read 0 and not nil from a message made in C++.
  auto message = ProtoFactory::create("Proto10200006");
  AppFacade::Instance().SendNotification("a", std::make_shared<ProtoMessage>(message));
  EXPECT_EQ(printed(), "0\n");
}

TEST_F(ScriptsTest, ChangeWidgetsEvenly) {
  auto sprite = [](int width) -> Sprite& {
    auto& made = the<Scenes>().make().add<Sprite>();
    made.setWidth(width);
    return made;
  };
  auto &first = sprite(50), &second = sprite(50);
  the<LuaUtil>().GetTween(first, 100, 200, 1);
  the<LuaUtil>().GetTween(second, 10, 20, 1);
  // Half of the one second passes: 100 to 200 stands at 150 and 10 to 20 at 15. Both sprites began
  // at 50, so the tweens start from the given numbers and do not disturb each other.
  passFrames(5, 0.1);
  EXPECT_NEAR(first.width(), 150, 5);
  EXPECT_NEAR(second.width(), 15, 1);

  auto& slider = the<Scenes>().make().add<Slider>();
  slider.thumb = &slider.node().addChild("thumb");
  slider.thumb->add<BehaviourDelegate>();
  // Hidden at first, so that seeing it later is the tween's doing.
  slider.thumb->setActive(false);
  auto& tween = the<LuaUtil>().GetSliderTween(slider, 0, 1, 0.1f);
  passFrames(5, 0.1);
  EXPECT_EQ(slider.value(), 1);
  // The tween of 0.1 seconds reached its end long ago, yet the thumb stays visible until the tween
  // is killed.
  EXPECT_TRUE(slider.thumb->active());
  tween.kill();
  EXPECT_FALSE(slider.thumb->active());
}

TEST_F(ScriptsTest, GetWhatTheyAskForAndNoMore) {
  TemporaryFolder folder;
  // The writable folder lies inside the test's folder, so the file "secret" beside it is outside
  // what the scripts may use.
  the<Application>().writableFolder = folder / "ours";
  the<PhoneHost>().answer = [](auto&...) { return true; };
  the<SigningSalt>().text = "salt";
  writeFile(folder / "secret", "");
  the<LuaManager>().SecondBind();
  // refused is true when the call raises an error. set makes an assignment into a call, so that it
  // can be tried in the same way.
  start("folder = '" + folder.path() + R"('
    function refused(work, ...) return not pcall(work, ...) end
    function set(object, key, value) object[key] = value end
    Network = {OnSocket = function(id, body, code) packet = id .. messages.bytes(body) .. code end}
    bridge = SDKInterface.Instance)");
  passFrames(120);
  // Where a call returns nothing, the right side of the or decides. "SaveImage(...) or true" asks
  // only that no error is raised; whether a file was written is checked after the loop.
  for (const char* question : {
           "refused(set, Engine.Time, 'scale', 1e30) and refused(set, Engine.Time, 'scale', 0 / 0)",
           "refused(set, Engine.Time, 'fixedStep', 1e-30) and not refused(set, Engine.Time, 'fixedStep', 0.02)",
           "refused(set, Engine.Application, 'writableFolder', '/')",
           "refused(set, Engine.Application, 'temporaryFolder', '/')",
           "bridge:SaveImage('a.png', folder) or true",
           "refused(bridge.UploadFile, bridge, 'file://' .. folder .. '/secret', '', 'a', print)",
           "bridge:OnOpenAlbum(folder .. '/secret') or refused(DownLoadImage.GetImageBytes, DownLoadImage.New(nil), "
           "folder .. '/secret')",
           "refused(ResourceCommon.VerifyDirectory, folder .. '/new')",
           "set(ResourceCommon, 'mPersistentDataPath', folder) or refused(bridge.writeServerSignToLog, bridge)",
           "ResourceCommon.Join('a/', 'b', '/c', 4) == 'a/b/c/4' and ResourceCommon.Join({'a', 'b'}) == 'a/b'",
           "ResourceCommon.Join('a') == 'a' and refused(ResourceCommon.Join, 'a', nil, 'c')",
           "(function(a) return Quellin.Util.MergeDic(a, {x = 'b', y = 'b'}) == a and a.x .. a.y == 'ab' end){x = 'a'}",
           "Quellin.Util.New().Uid('a_b') == 'b' and Quellin.GlobalVar.New() and Quellin.MapConfig.New() and true",
           "NetworkManager.Instance:OnSocket(7, messages.body('x'), -1) or packet == '7x-1'",
           "Quellin.MapConfig.updateMapData{gridWidth2D = 1, gridHeight2D = 2, gridWidth3D = 3, gridHeight3D = 4, "
           "cellWidth3D = 5, cellHeight3D = 6} or Quellin.MapConfig.height == 4",
       }) {
    EXPECT_TRUE(isTrue(question)) << question;
  }
  // Time for a write that was put off to show itself.
  passFrames(3);
  EXPECT_FALSE(std::filesystem::exists(folder / "a.png"));
}

TEST_F(ScriptsTest, MayPublishSettingsOfTheirOwn) {
  start(R"(
    usual, own = RuntimeEnvironment.Instance, RuntimeEnvironment.New()
    RuntimeEnvironment.Instance = own
    own.flag = 'own')");
  // own was published before its flag was set, so the client uses the script's object itself and
  // not a copy of it.
  EXPECT_EQ(the<RuntimeEnvironment>().flag, "own");
  // The object that was replaced keeps its own flag and can still be read.
  EXPECT_TRUE(isTrue("RuntimeEnvironment.Instance == own and usual.flag == 'test'"));
}

TEST_F(ScriptsTest, MayDestroyTheirLooperBeforeTheLogin) {
  // The looper is gone before SecondBind is called. The call must do no harm, but the end of the
  // binding is not reported, even after 120 frames.
  start("LuaLooper.Instance:destroy()");
  the<LuaManager>().SecondBind();
  passFrames(120);
  EXPECT_FALSE(the<Log>().has("SendBindFinish"));
}

TEST_F(ScriptsTest, CountChineseCharactersTwice) {
  // The lengths agree with two for a Chinese character and one for another, halved and rounded
  // down: "abc" is 3 / 2 = 1, "中文" is 4 / 2 = 2 and "一a" is 3 / 2 = 1.
  for (auto [text, length] : {std::pair("", 0), {"abc", 1}, {"中文", 2}, {"一a", 1}}) {
    EXPECT_EQ(LuaUtil::GetLenthStr(text), length) << text;
  }
}

}  // namespace
