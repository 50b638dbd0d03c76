/*
 * Builds a panel with one text input and turns button clicks into actions on what is typed there.
 * onStart lays out the input, a send button, example commands and a grid of buttons; addButton
 * joins a button to a plain function of the type Action. That function receives the typed line and
 * the button's node at the moment of the click. The functions keep no state of their own but act
 * on shared objects obtained through `the`, such as the game world, player data and cached tables.
 */
#include "features/console/debug_panel.h"

#include <algorithm>

#include "actors/own/move_util.h"
#include "actors/own/role_player.h"
#include "combat/fights/fight_control.h"
#include "combat/skills/fight_config.h"
#include "core/global_var.h"
#include "core/hub/app_facade.h"
#include "core/hub/module_param.h"
#include "core/hub/noti_const.h"
#include "core/tables/cells.h"
#include "core/tables/config_manager.h"
#include "engine/log.h"
#include "engine/stage/loaded_scenes.h"
#include "engine/texts/lower_case.h"
#include "engine/texts/split.h"
#include "engine/ui/lists/grid.h"
#include "features/requests.h"
#include "messages/core/chat_and_bag.h"
#include "records/things/player_data.h"
#include "resources/loading/load_manager.h"
#include "ui/buttons/button.h"
#include "ui/texts/text_input.h"
#include "ui/ui_create.h"
#include "ui/windows/main_win_util.h"
#include "world/game_world.h"
#include "world/registry/thing_util.h"

namespace client {
namespace {

// ---- the command line

// Changes the scene without asking the server.
void goToScene(const std::string& id) {
  const Json row = the<ConfigManager>().table("scene")[id];
  if (row.isNull()) return AppFacade::Instance().SendNotification(NotiConst::GAME_OperateAlert, id + "场景不存在");
  const int sceneId = Body(id).integerText();
  const auto& global = the<GlobalVar>();
  // The position is replaced only when both coordinates are nonzero: with 120 and 0 the player
  // keeps the old one. It is written before the scene change starts.
  const glm::vec2 place{floatIn(row["relive"]["posX"]), floatIn(row["relive"]["posY"])};
  if (global.player && place.x != 0 && place.y != 0) {
    global.player->data()->px = place.x;
    global.player->data()->py = place.y;
  }
  if (global.gameWorld) global.gameWorld->sceneChange(sceneId, true);
}

void sendCommandLine(const std::string& line, Node&) {
  // Past this check there is text to split, which words[0] below relies on.
  if (line.empty()) return;
  // The prefix includes the space, so "scene 1001" passes on "1001", while a bare "scene" goes to
  // the server like other commands.
  if (line.starts_with("scene ")) return goToScene(line.substr(6));
  if (line == "newbie area") return the<MainWinUtil>().OpenFunction(ModuleParam::AREA, true);
  const auto words = split(line, ' ');
  // Missing parameters are sent as 0: "money 999999" gives cmd_name "money" and the parameters
  // 999999, 0, 0. Words after the fourth are dropped.
  auto parameter = [&](size_t i) { return i < words.size() ? Body(words[i]).integerText() : 0; };
  sendRequest(
      Proto11499999{.cmd_name = words[0], .param1 = parameter(1), .param2 = parameter(2), .param3 = parameter(3)});
}

// ---- the buttons

void walkToTypedPoint(const std::string& line, Node&) {
  // Expects two numbers with a comma between them: "120,80" walks to x 120, y 80. Without a game
  // world nothing happens.
  const Body numbers(split(line, ','));
  const glm::vec2 point{numbers[0].integerText(), numbers[1].integerText()};
  if (const auto& world = the<GlobalVar>().gameWorld) world->moveTo(point);
}

void markTypedPoint(const std::string& line, Node&) {
  const glm::vec2 point = Body(split(line, ',')).point();
  if (const auto& world = the<GlobalVar>().gameWorld) world->ActiveArrow(true, point.x, point.y);
}

void openAllFunctions(const std::string&, Node&) {
  the<MainWinUtil>().openAllModule();
  AppFacade::Instance().SendNotification("GAME_RefreshModuleData");
}

void logWhyPlayerStands(const std::string&, Node&) {
  auto word = [](bool flag) { return flag ? "True" : "False"; };
  const auto& global = the<GlobalVar>();
  const RolePlayer* player = global.player.get();
  const auto& role = the<PlayerData>().data;
  logInfo("canMove:{}", word(MoveUtil::canMove()));
  // The first value has no label: it is True when there is no player, the camera is being moved or
  // a statue is being watched. A missing role or player makes the other two False.
  logInfo("{},vertigo={},isJumping={}", word(!player || global.isMovingCam || the<ThingUtil>().isWatchStatue),
          word(role && role->vertigo), word(player && player->isJumping()));
  logInfo("IsAttacking:{}", word(player && player->IsAttacking()));
  if (global.selectedId != 0) {
    logInfo("GlobalVar.selectedId:{}", global.selectedId);
    // The id may belong to something that is no AnimalPlayer, or to nothing at all; then canAttack
    // is not logged.
    if (auto* target = the<ThingUtil>().get<AnimalPlayer>(global.selectedId)) {
      logInfo("canAttack:{}", word(FightControl::canAttack(target)));
    }
  }
  logInfo("FightConfig.canUseSkill:{}", word(the<FightConfig>().canUseSkill));
}

// Puts the typed blurs into the cached table, where RadialBlur finds them.
void mergeBlurs(const std::string& line, Node&) {
  if (line.empty()) return;
  Json blurs;
  try {
    // The outer braces are added here, so only the pairs are typed, such as "7": {…}. Text that
    // can't be parsed is logged and leaves the table untouched.
    blurs = Json::parse("{" + line + "}");
  } catch (const JsonError&) {
    return logError("数据不能解释");
  }
  Json table = the<ConfigManager>().table("newGuard");
  if (!table.isMap()) return;
  // A missing map is created and stored in the table first, then fetched again below, so that the
  // blurs are set in the map the table holds. An id that is already there gets the typed blur;
  // other ids stay.
  if (table["radials"].isNull()) table.set("radials", Json::map());
  Json radials = table["radials"];
  if (!radials.isMap()) return;
  for (const auto& [id, blur] : blurs.entries()) radials.set(id.text(), blur);
}

std::string budgetCaption(int change) {
  // The number is the current budget, not the step: at 5 the two captions are "exe+5" and "exe-5".
  return fmt::format("exe{}{}", change > 0 ? '+' : '-', the<LoadManager>().MAX_INVOKE_COUNT);
}

// Changes how many callbacks the URL loader makes in one frame.
template <int change>
void changeBudget(const std::string&, Node& button) {
  // A reference, so the assignment changes the loader's own setting. The step is a template
  // argument because an Action is a plain function pointer and can't carry a captured value. The
  // budget stops at 1: 1 with a step of -1 stays 1.
  int& budget = the<LoadManager>().MAX_INVOKE_COUNT;
  budget = std::max(budget + change, 1);
  button.get<Button>()->setText(budgetCaption(change));
}

std::vector<Node*> sceneryRoots() {
  const LoadedScene* scene = the<LoadedScenes>().find(the<LoadedScenes>().activeName());
  std::vector<Node*> roots = scene ? scene->roots() : std::vector<Node*>();
  // Keeps the roots called "scene" in any letter case. Without an active scene the list is already
  // empty, so both toggles do nothing.
  std::erase_if(roots, [](const Node* root) { return lowerCase(root->name) != "scene"; });
  return roots;
}

void toggleScenery(const std::string&, Node&) {
  for (const Node* root : sceneryRoots()) {
    for (const Ref<Node>& part : root->childrenNow()) {
      // Each part flips its own state, so parts that differ go on differing, and a second click
      // restores them. Names containing "box" in any letter case are left alone.
      if (part && lowerCase(part->name).find("box") == std::string::npos) part->setActive(!part->active());
    }
  }
}

void toggleWater(const std::string&, Node&) {
  for (const Node* root : sceneryRoots()) {
    for (int i = 1; i <= 11; ++i) {
      // Numbers 1 to 9 are looked up under the first parent, 10 and 11 under the second: 3 gives
      // "huimieshanmai_01/shui_003", 10 gives "huimieshanmai_02/shui_010". Paths not found are
      // skipped.
      Node* water = root->child(fmt::format("huimieshanmai_0{}/shui_{:03}", i < 10 ? 1 : 2, i));
      if (water) water->setActive(!water->active());
    }
  }
}

constexpr auto commandExamples =
    "加钱:money 999999\n加vip:vip 10\n升级:lvlto 11100\n加血:mattr_blood_max 9999999\n加攻击:mattr_attack 9999999";

}  // namespace

void DebugPanel::onStart() {
  node().setScale(glm::vec3(1));
  node().setPosition({50, -20, 0});
  input_ = &UICreate::createInput(node(), -40, 0, 250, 25);
  input_->node().name = "input";
  addButton(node(), "发送", {270, -17}, 100, sendCommandLine);

  Label& help = UICreate::createLabel(node(), commandExamples, -50, -410, 400, 150, 20);
  help.setSpacing({0, 2});
  help.setPivot(Pivot::left);
  help.node().setPosition({-50, -410, 0});

  auto& grid = UICreate::create<Grid>(&node(), 12, -70, 0);
  grid.cellWidth = 130;
  grid.cellHeight = 60;
  grid.maxPerLine = 3;
  // The budget captions are computed here, so they show the count at the time the panel starts.
  const std::pair<std::string, Action> buttons[] = {
      {"寻路", walkToTypedPoint},
      {"商店", markTypedPoint},
      {"流畅", nullptr},
      {"平衡", nullptr},
      {"全部模块", openAllFunctions},
      {"日志", logWhyPlayerStands},
      {"模糊配置", mergeBlurs},
      {budgetCaption(1), changeBudget<1>},
      {budgetCaption(-1), changeBudget<-1>},
      {"高品质", nullptr},
      {"中品质", nullptr},
      {"低品质", nullptr},
      {"隐藏场景", toggleScenery},
      {"隐藏水", toggleWater},
  };
  for (const auto& [caption, action] : buttons) addButton(grid.node(), caption, {0, 0}, 110, action);
}

void DebugPanel::addButton(Node& parent, const std::string& caption, glm::ivec2 place, int width, Action action) {
  Button& button = UICreate::createButton(parent, caption, place.x, place.y, width, 50, 22);
  button.node().name = caption;
  // A null action leaves the button without a click handler.
  if (!action) return;
  // The text is read on each click, so the action sees what is typed then. The node's name, unlike
  // the caption, is unaffected by changeBudget, so withInput gets the same name each time.
  button.onClick = {this, [this, action, &button](Node*) {
                      withInput(button.node().name, [&] { action(input_->getText(), button.node()); });
                    }};
}

}  // namespace client
