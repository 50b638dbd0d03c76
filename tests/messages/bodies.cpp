#include <gtest/gtest.h>

#include <random>

#include "messages/core/chat.h"
#include "messages/core/chat_and_bag.h"
#include "messages/core/login.h"
#include "messages/core/movement.h"
#include "messages/service01/marriage_state.h"
#include "net/proto/proto_factory.h"

namespace client {
namespace {
std::string fromHex(std::string_view hex) {
  std::string bytes;
  for (size_t i = 0; i < hex.size(); i += 3) bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return bytes;
}

template <class T>
void expectBody(const T& message, std::string_view hex) {
  EXPECT_EQ(ProtoFactory::serialize(message), fromHex(hex)) << hex;
  EXPECT_EQ(ProtoFactory::deserialize<T>(fromHex(hex)), message) << hex;
}

template <class T>
void expectReads(std::string_view hex, const T& message) {
  EXPECT_EQ(ProtoFactory::deserialize<T>(fromHex(hex)), message) << hex;
}

TEST(Bodies, HoldEachKindOfValueExactly) {
  expectBody(Proto10400109{.step_list = {{1.5f, 2}}, .toward = 90, .arrive_tick = 100},
             "0A 0A 0D 00 00 C0 3F 15 00 00 00 40 15 00 00 B4 42 18 64");
  expectBody(Proto10400109{}, "15 00 00 00 00");
  expectBody(Proto50101407{}, "49 00 00 00 00 00 00 00 00");
  expectBody(Proto10200009{.refuse_set = 0, .bo_set = true}, "10 01");
  expectBody(Proto10200009{.refuse_set = -1, .bo_set = false}, "08 FF FF FF FF FF FF FF FF FF 01");
  expectBody(Proto10600104{.role_id = -2}, "08 FE FF FF FF FF FF FF FF FF 01");
  expectBody(Proto10004{.item_id = 0, .sub_item_list = {3, 0}, .bind_status = 0}, "10 03 10 00");
  expectBody(Proto50101411{.name = {"", "a"}, .level = {}, .wishes = {}, .role_id = {}}, "0A 00 0A 01 61");
  expectBody(Proto50200007{.flaunt_id = 300, .type = 0, .msg = {"\0\xFF", 2}}, "08 AC 02 1A 02 00 FF");
  expectBody(Proto10600104{}, "");
}

TEST(Bodies, LeaveOutRecordsWithoutBytes) {
  ProtoFashionInfo info{.notify_map = {{1, 2}, {}, {3, 0}}};
  EXPECT_EQ(ProtoFactory::serialize(info), fromHex("2A 04 08 01 10 02 2A 02 08 03"));
  EXPECT_EQ(ProtoFactory::serialize(ProtoItem()).size(), 50u);  // records with floats are never empty
}

TEST(Bodies, AreReadAsFarAsTheyMakeSense) {
  const Proto10200009 set{.refuse_set = 1, .bo_set = true};
  expectReads("38 80 01 08 01 10 01", set);                               // an unknown field of each wire type
  expectReads("39 01 02 03 04 05 06 07 08 08 01 10 01", set);             //
  expectReads("3A 02 08 07 08 01 10 01", set);                            //
  expectReads("3D 01 02 03 04 08 01 10 01", set);                         //
  expectReads("3B 3C 3E 3F 08 01 10 01", set);                            // nothing follows these
  expectReads("00 05 08 01 10 01", set);                                  // there is no field 0
  expectReads("0A 01 17 02", set);                                        // the wire type of a known field means nothing
  expectReads("08 05 08 01 10 01", set);                                  // the last one counts
  expectReads("08 81 80 80 80 10 10 80 80 80 80 10 10 01", set);          // 32 bits are taken
  expectReads("10 80 80 80 80 10", Proto10200009{});                      //
  expectReads("08 80 80 80 80 80 80 80 80 80 80 01", Proto10200009{.refuse_set = 64, .bo_set = false});
  expectReads("08 85", Proto10200009{.refuse_set = 5, .bo_set = false});  // cut short

  expectReads("0D 01 02", ProtoCoord{.pixel_x = std::bit_cast<float>(0x0201), .pixel_y = 0});
  expectReads("0D 00 00 C0 3F 0D 00", ProtoCoord{});
  const Proto50700101 gate{.gate_ip = "ab", .gate_port = 0, .domain = ""};
  expectReads("0A 0A 61 62", gate);
  expectReads("1A FF FF FF FF 0F 0A 02 61 62", gate);
  expectReads("0A 01 61 0A 02 61 62", gate);
}

TEST(Bodies, CannotFillTheMemory) {
  EXPECT_ANY_THROW(ProtoFactory::deserialize<Proto50200007>(fromHex("1A FF FF FF FF 07 01")));
  std::string steps;
  for (int i = 0; i < 100'000; ++i) steps += fromHex("0A 01 0D");
  EXPECT_EQ(ProtoFactory::deserialize<Proto10400109>(steps).step_list.size(), 100'000u);
  EXPECT_ANY_THROW(ProtoFactory::deserialize<Proto10400109>(steps + fromHex("0A 01 0D")));
}

// Whatever arrives gives a message or is refused, and what was understood of it stays the same on the way back.
TEST(Bodies, MayBeDamaged) {
  std::mt19937 random;
  const ProtoItem item{.id = 7, .equipment = {.jewel_list = {1, 200}, .jewel_lists = {{1, 2}, {3, 4}}}, .use_tick = 1LL << 40};
  const std::string bodies[] = {
      ProtoFactory::serialize(Proto50101411{.name = {"名字", "a name"}, .level = {1, -1}, .role_id = {1LL << 60}}),
      ProtoFactory::serialize(Proto50200007{.flaunt_id = 5, .msg = "some bytes"}),
      ProtoFactory::serialize(Proto51401201{.item_list = {item, item}, .card_list = {item}}),
  };
  const char* names[] = {"Proto50101411", "Proto50200007", "Proto51401201"};
  int refused = 0;
  for (int round = 0; round < 20'000; ++round) {
    std::string body = bodies[round % 3];
    for (int changes = 1 + int(random() % 4); changes > 0; --changes) body[random() % body.size()] = char(random());
    body.resize(body.size() - random() % 3);
    ProtoMessage message;
    try {
      message = ProtoFactory::deserialize(body, names[round % 3]);
    } catch (const std::runtime_error&) {
      ++refused;
      continue;
    }
    const std::string understood = ProtoFactory::serialize(message);
    EXPECT_EQ(ProtoFactory::serialize(ProtoFactory::deserialize(understood, names[round % 3])), understood);
  }
  EXPECT_GT(refused, 0);
}
}  // namespace
}  // namespace client
