/*
 * Makes nodes from JSON templates and checks that fields, references between nodes and inherited
 * settings arrive, and that unknown input is logged while the rest is still applied.
 */
#include "engine/scenes/node_template.h"

#include <gtest/gtest.h>

#include "engine/classes/classes.h"
#include "engine/log.h"
#include "engine/scenes/scenes.h"
#include "engine/values/json.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

struct Label : Component {
  std::string text;
  Ref<Label> next;
  std::vector<Ref<Node>> parts;
  // Keeps the text as onCreate found it, which shows whether the fields were set before that call.
  std::string atCreation;
  void onCreate() override { atCreation = text; }
};
void describe(Class<Label> c) {
  c.base<Component>().field<&Label::text>("text").field<&Label::next>("next").field<&Label::parts>("parts");
}

TEST(NodeTemplate, MakesIndependentCopiesWithTheirFieldsSet) {
  Stepped stepped;
  the<Classes>().add<Label>();
  auto stored = NodeTemplate::from(Json::parse(R"({
    "name": "window", "position": [0, 20, 5], "layer": 5,
    "components": [
      {"class": "Label", "text": "Hello", "next": {"node": "icon/text", "component": "Label"},
       "parts": [{"node": ""}, {"node": "icon"}]}],
    "children": [{"name": "icon", "active": false, "children": [
      {"name": "text", "components": [{"class": "Label", "text": 7, "enabled": false}]}]}]})"));
  Node& first = stored.make();
  // The second copy lies below the first, so its references must lead to its own nodes, and its
  // world position is twice (0, 20, 5).
  Node& second = stored.make(&first);
  EXPECT_TRUE(the<Log>().lines().empty());

  auto* label = second.get<Label>();
  EXPECT_EQ(label->atCreation, "Hello");
  // An empty path means the node that holds the component.
  EXPECT_EQ(label->parts, (std::vector<Ref<Node>>{&second, second.child("icon")}));
  EXPECT_EQ(label->next, second.child("icon/text")->get<Label>());
  EXPECT_EQ(label->next->text, "7");
  // The icon is inactive, so onCreate has not run there.
  EXPECT_TRUE(label->next->atCreation.empty() && !label->next->enabled());
  EXPECT_EQ(second.worldPosition(), glm::vec3(0, 40, 10));
  // The icon names no layer and gets the window's.
  EXPECT_EQ(second.child("icon")->layer, 5);
}

TEST(NodeTemplate, LeavesOutWhatIsUnknown) {
  Stepped stepped;
  the<Classes>().add<Label>();
  Node& made = NodeTemplate::from(Json::parse(R"({
    "name": "window", "active": false, "colour": 1, "layer": "front",
    "components": [{"class": "Lable"}, {"class": "Label", "txt": "x", "next": {"node": "nowhere"}, "text": "good"}]})"))
                   .make();
  EXPECT_EQ(made.get<Label>()->text, "good");
  EXPECT_FALSE(made.active());
  // Each fault costs one log line and nothing else: the good text and the inactive state still
  // come through.
  for (auto* line : {"Node has no field \"colour\"", "Node.layer: \"front\" is no 32-bit integer",
                     "no component class \"Lable\"", "Label has no field \"txt\"", "no node \"nowhere\""}) {
    EXPECT_EQ(the<Log>().count(line), 1u) << line;
  }
  EXPECT_EQ(the<Log>().lines().size(), 5u);
}

}  // namespace
