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
  expectBody(Proto10200009{.bo_set = true}, "10 01");
  expectBody(Proto10200009{.refuse_set = -1}, "08 FF FF FF FF FF FF FF FF FF 01");
  expectBody(Proto10600104{.role_id = -2}, "08 FE FF FF FF FF FF FF FF FF 01");
  expectBody(Proto10004{.sub_item_list = {3, 0}}, "10 03 10 00");
  expectBody(Proto50101411{.name = {"", "a"}}, "0A 00 0A 01 61");
  expectBody(Proto50200007{.flaunt_id = 300, .msg = {"\0\xFF", 2}}, "08 AC 02 1A 02 00 FF");
  expectBody(Proto10600104{}, "");
}

TEST(Bodies, LeaveOutRecordsWithoutBytes) {
  ProtoFashionInfo info{.notify_map = {{1, 2}, {}, {3, 0}}};
  EXPECT_EQ(ProtoFactory::serialize(info), fromHex("2A 04 08 01 10 02 2A 02 08 03"));
  EXPECT_EQ(ProtoFactory::serialize(ProtoItem()).size(), 50u);  // records with floats are never empty
}

TEST(Bodies, AreReadAsFarAsTheyMakeSense) {
  for (const char* hex : {
           "38 80 01 08 01 10 01",                       // unknown fields are skipped by their wire types …
           "39 01 02 03 04 05 06 07 08 08 01 10 01",     //
           "3A 02 08 07 08 01 10 01",                    //
           "3D 01 02 03 04 08 01 10 01",                 //
           "3B 3C 3E 3F 08 01 10 01",                    // … of which some have no value
           "00 05 08 01 10 01",                          // there is no field 0
           "0A 01 17 02",                                // known fields are read as what they are
           "08 05 08 01 10 01",                          // the last value counts
           "08 81 80 80 80 10 10 81 80 80 80 10 10 01",  // of 32 bits
       }) {
    expectReads(hex, Proto10200009{.refuse_set = 1, .bo_set = true});
  }
  expectReads("10 80 80 80 80 10", Proto10200009{});
  expectReads("08 80 80 80 80 80 80 80 80 80 80 01", Proto10200009{.refuse_set = 64});
  expectReads("10 01 08 07 10 02", Proto10004{.item_id = 7, .sub_item_list = {1, 2}});
}

TEST(Bodies, MayEndAnywhere) {
  expectReads("08 85", Proto10200009{.refuse_set = 5});
  expectReads("0D 01 02", ProtoCoord{.pixel_x = std::bit_cast<float>(0x0201)});
  expectReads("0D 00 00 C0 3F 0D 00", ProtoCoord{});
  expectReads("0A 0A 61 62", Proto50700101{.gate_ip = "ab"});
  expectReads("12 0A 0A 01 61", Proto80600104{.travel_server = {.ip = "a"}});
}

TEST(Bodies, HoldRecordsThatReplaceEachOther) {
  expectReads("12 03 0A 01 61 12 02 18 05", Proto80600104{.travel_server = {.chat_port = 5}});
  expectReads("12 03 0A 01 61 12 00", Proto80600104{.travel_server = {.ip = "a"}});
  expectReads("1A 00 1A 03 0A 01 61 1A 00 08 07 1A 02 18 05",
              Proto80600104{.var_1 = 7, .normal_server = {{.ip = "a"}, {.chat_port = 5}}});
}

TEST(Bodies, HoldTextsWhoseFaultsAreMarked) {
  expectReads("0A 03 61 FF 62", Proto50700101{.gate_ip = "a\uFFFDb"});
  expectReads("0A 06 E5 90 8D E5 90 62", Proto50700101{.gate_ip = "名\uFFFDb"});  // a character cut short
  expectReads("0A 02 C0 AF", Proto50700101{.gate_ip = "\uFFFD"});                 // an overlong form
  expectReads("0A 03 ED A0 80", Proto50700101{.gate_ip = "\uFFFD"});              // a surrogate
  expectReads("1A FF FF FF FF 0F 0A 02 61 62", Proto50700101{.gate_ip = "ab"});   // a negative length
}

TEST(Bodies, CannotFillTheMemory) {
  EXPECT_ANY_THROW(ProtoFactory::deserialize<Proto50200007>(fromHex("1A FF FF FF FF 07 01")));
  std::string steps;
  for (int i = 0; i < 100'000; ++i) steps += fromHex("0A 01 0D");
  EXPECT_EQ(ProtoFactory::deserialize<Proto10400109>(steps).step_list.size(), 100'000u);
  EXPECT_ANY_THROW(ProtoFactory::deserialize<Proto10400109>(steps + fromHex("0A 01 0D")));
  EXPECT_ANY_THROW(ProtoFactory::deserialize<Proto51401201>(ProtoFactory::serialize([] {
    Proto51401201 bag;
    while (bag.item_list.size() * sizeof(ProtoItem) <= 16 << 20) bag.item_list.emplace_back();
    return bag;
  }())))
      << "few records, but large ones";
}

// Whatever arrives gives a message or is refused, and what was understood of it stays the same on the way back.
TEST(Bodies, MayBeDamaged) {
  std::mt19937 random;
  const ProtoItem item{
      .id = 7, .equipment = {.jewel_list = {1, 200}, .jewel_lists = {{1, 2}, {3, 4}}}, .use_tick = 1LL << 40};
  const std::string bodies[] = {
      ProtoFactory::serialize(Proto50101411{.name = {"名字", "a name"}, .level = {1, -1}, .role_id = {1LL << 60}}),
      ProtoFactory::serialize(Proto50200007{.flaunt_id = 5, .msg = "some bytes"}),
      ProtoFactory::serialize(Proto51401201{.item_list = {item, item}, .card_list = {item}}),
  };
  const char* names[] = {"Proto50101411", "Proto50200007", "Proto51401201"};
  int refused = 0;
  for (int round = 0; round < 6'000; ++round) {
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
