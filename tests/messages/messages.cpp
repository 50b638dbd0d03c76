#include <gtest/gtest.h>

#include "messages/core/login.h"
#include "messages/core/movement.h"
#include "messages/service01/marriage_state.h"
#include "net/proto/proto_factory.h"

namespace client {
namespace {

TEST(ProtoFactory, FindsClassesByNameAndId) {
  EXPECT_EQ(ProtoFactory::find("ProtoCoord"), &ProtoCoord::protoClass);
  EXPECT_EQ(ProtoFactory::find(10400109), &Proto10400109::protoClass);
  EXPECT_EQ(Proto10400109::protoClass.id(), 10400109);
  EXPECT_EQ(ProtoFactory::find("protocoord"), nullptr);
  EXPECT_FALSE(ProtoFactory::create("ProtoNothing"));
  EXPECT_ANY_THROW(ProtoFactory::deserialize("", "ProtoNothing"));
  for (const char* record : {"ProtoCoord", "Proto4Int64", "TipsItem"})
    EXPECT_EQ(ProtoFactory::find(record)->id(), 0) << record;
}

TEST(ProtoFactory, RecyclesAMessageForAllWhoHoldIt) {
  ProtoMessage message = Proto50700101{.gate_ip = "a gate with a long address"};
  ProtoMessage same = message;
  EXPECT_EQ(message.as<Proto10400109>(), nullptr);
  ProtoFactory::recycle(message);
  EXPECT_EQ(*same.as<Proto50700101>(), Proto50700101{});
}

// What a script module does that knows classes only by name.
TEST(ProtoClass, LeadsToTheValuesOfAnyMessage) {
  ProtoMessage message = ProtoFactory::create("Proto10400109");
  message.type().find("toward")->in<float>(message.object()) = 90;
  const ProtoField& steps = *message.type().find("step_list");
  void* step = steps.in<AnyProtoList>(message.object()).append(1, steps.record());
  steps.record().find("pixel_y")->in<float>(step) = 2;
  EXPECT_EQ(*message.as<Proto10400109>(), (Proto10400109{.step_list = {{0, 2}}, .toward = 90}));
  EXPECT_EQ(message.type().find("pixel_y"), nullptr);
}

TEST(ProtoList, OwnsItsElements) {
  ProtoList<Proto50101411> list;  // its elements have texts, short and long, and lists of their own
  for (int i = 0; i < 9; ++i) list.push_back({.name = {"short", "a name that is longer than others"}, .level = {i}});
  ProtoList<Proto50101411> copy = list;
  EXPECT_EQ(copy, list);
  copy[8].name[0] = "other";
  EXPECT_EQ(list.back().name.front(), "short");
  EXPECT_NE(copy, list);
  list = std::move(copy);
  EXPECT_EQ(list[8].name[0], "other");
  list = {};
  EXPECT_TRUE(list.empty());
}
}  // namespace
}  // namespace client
