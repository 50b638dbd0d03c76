#pragma once
#include <fmt/format.h>

#include "engine/objects/services.h"
#include "engine/scenes/node.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/touches/hand.h"
#include "engine/ui/touches/ui_events.h"
#include "tests/small_world.h"

namespace client {

// A message as it goes over the socket.
struct Frame {
  Frame(int id = 0, std::string body = {}) : id(id), body(std::move(body)) {}
  template <ProtoStruct T>
  Frame(const T& message) : Frame(T::protoClass.id(), ProtoFactory::serialize(message)) {}
  bool operator==(const Frame&) const = default;

  int id;  // 0: no message
  std::string body;
};
inline void PrintTo(const Frame& frame, std::ostream* out) {
  *out << frame.id << ' ' << testing::PrintToString(frame.body);
}

// A world with a screen, whose scripts note what the features tell them. A text is its key, and the values after it.
class FeatureWorld : public SmallWorld {
 protected:
  FeatureWorld() {
    for (int key : {110304, 110305, 110398}) content[table("lang")] += fmt::format("{0} = {0} {{0}} {{1}}\n", key);
    for (int key : {100693, 102329, 102330, 110701, 110703})
      content[table("lang")] += fmt::format("{0} = {0} {{0}}\n", key);
  }

  void enter(const std::string& script = {}) {
    addScreen();
    SmallWorld::enter(script);
    lua(R"(
      for name in ("GAME_OperateAlert menuOpen rFubenZhanyao rZhayaoAwardInfo rFubenLeftTimes rGetZhanyaoAward \z
                    rFubenChapter contractUpdate rMopupLeftTimes rFubenAvatarList rFubenTeamFriend rTeamLeftTimes \z
                    sJoinFightFaction GAME_StopHooking"):gmatch("%S+") do
        listen(name)
      end
      function GDispatchNotifyToLua(name, body)
        if name == "menuOpen" then return note(body.action == 2 and "close" or "open", body.winName, body.tabIdx) end
        if name == "GAME_OperateAlert" then return note(body) end
        if type(body) ~= "table" then return note(name, body) end
        note(name, body.piece or body.left_times or body.reqName or "list of " .. #body)
      end)");
    notes();
  }

  // The one request since the last call, or none.
  Frame sent() {
    const auto all = requests();
    EXPECT_LE(all.size(), 1u);
    return all.empty() ? Frame() : Frame(all[0].id, all[0].body);
  }
  void receive(const Frame& frame, int errorCode = 0) { push(frame.id, frame.body, errorCode); }

  static void touch(std::string_view path) {
    ticks(30);  // windows grow when they open
    EXPECT_TRUE(the<Hand>().tap(path)) << path;
    ticks(5);
  }
  static void write(std::string_view path, std::string_view text) {
    touch(path);
    the<UiEvents>().selected()->get<TextField>()->setValue("");
    the<Hand>().type(text);
    ticks(2);
  }
};

}  // namespace client
