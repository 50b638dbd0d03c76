/*
 * Checks that the names listed for the scripts lead to real classes and Lua tables, and that
 * services made for a running world can be called without one.
 */
#include <gtest/gtest.h>

#include "core/scripts/lua_binder.h"
#include "engine/classes/classes.h"
#include "engine/log.h"
#include "tests/scripted.h"

using namespace client;

namespace {

TEST(ScriptClasses, EachListedNameHasItsClassInItsTable) {
  Scripted lua;
  for (auto [name, table] : the<LuaBinder>().immediate) {  // here also those that are otherwise deferred
    EXPECT_TRUE(the<Classes>().find(name)) << name;
    // A null table means a global, which is looked up in _G.
    EXPECT_EQ(lua.tell(fmt::format("type({}.{})", table ? table : "_G", name)), "table") << name;
  }
}

TEST(ScriptClasses, ServicesOfTheWorldDoNothingOutsideIt) {
  Scripted lua;
  lua.run(R"(
    LuaUtil.RestoreNormalCamera() LuaUtil.SetFollowTarget() LuaUtil.OnBlockBtnClick() LuaUtil.UseSkill(1, 1)
    LuaUtil.SceneChange(1, true) LuaUtil.ChangeQuickFuben(1) LuaUtil.ExitQuickFuben(1) LuaUtil.UpdateNpcState({}, {})
    LuaUtil.ChangeSceneEffect() LuaUtil.SetCityArgumentEffect() LuaUtil.LoadEffect(1, 0) Quellin.GlobalVar.setBasicSkill()
    node = Engine.Node.New() node.position = {1, 2, 3})");
  // The node stands at y = 2, so 0.0 cannot be its own height.
  EXPECT_EQ(lua.tell("LuaUtil.ReturnTargetPos(node, node).y, ThingUtil.getThingById(666)"), "0.0 nil");
  // Also catches errors that were logged inside a call without reaching the script.
  EXPECT_EQ(the<Log>().failures, 0u);
}

}  // namespace
