#include "engine/values/value.h"

#include <gtest/gtest.h>

using namespace engine;
using Kind = Value::Kind;

namespace {

struct Hero : Object {};
struct Villain : Object {};
enum Colour { red, green };

TEST(Value, ConvertsToWhatIsAskedFor) {
  struct Case {
    Value value;
    Kind kind;
    std::optional<bool> flag;
    std::optional<int64_t> integer;
    std::optional<double> number;
    std::optional<std::string> text;
  } cases[] = {
      {{}, Kind::none, {}, {}, {}, ""},
      {true, Kind::flag, true, {}, {}, "True"},
      {42, Kind::int32, {}, 42, 42, "42"},
      {green, Kind::int32, {}, 1, 1, "1"},
      {uint32_t(42), Kind::int64, {}, 42, 42, "42"},
      {int64_t(9007199254740993), Kind::int64, {}, 9007199254740993, 9007199254740992.0, "9007199254740993"},
      {2.50, Kind::number, {}, 2, 2.5, "2.5"},
      {-3.0f, Kind::number, {}, -3, -3, "-3"},
      {1e300, Kind::number, {}, {}, 1e300, "1e+300"},
      {"False", Kind::text, false, {}, {}, "False"},
      {" +7.9 ", Kind::text, {}, 7, 7.9, " +7.9 "},
      {"7 heroes", Kind::text, {}, {}, {}, "7 heroes"},
      {Value::List{1}, Kind::list, {}, {}, {}, {}},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.text.value_or("a list"));
    EXPECT_EQ(each.value.kind(), each.kind);
    EXPECT_EQ(each.value.to<bool>(), each.flag);
    EXPECT_EQ(each.value.to<int64_t>(), each.integer);
    EXPECT_EQ(each.value.to<double>(), each.number);
    EXPECT_EQ(each.value.to<std::string>(), each.text);
  }
  EXPECT_EQ(Value(int64_t(1) << 40).to<int>(), std::nullopt);
  EXPECT_THROW(Value("x").as<int>(), std::invalid_argument);
  EXPECT_EQ(Value(Table{{"x", 1}, {"y", 2.5}}).as<glm::vec3>(), glm::vec3(1, 2.5, 0));
  EXPECT_EQ(Value(Value::List{1, "2", 3.0}).as<std::vector<int>>(), (std::vector{1, 2, 3}));
}

TEST(Value, CopiesShareWhatTheyHold) {
  Value table = Table{{"heroes", Value::List{1, 2}}}, copy = table;
  copy["heroes"].get<Value::List>()->push_back(3);
  (*copy.get<Table>())["count"] = 3;
  EXPECT_EQ(table, Value(Table{{"heroes", std::vector{1, 2, 3}}, {"count", 3}}));

  Value message = std::make_shared<std::pair<int, int>>(1, 2);
  EXPECT_EQ((message.get<std::pair<int, int>>()->second), 2);
  EXPECT_EQ((message.get<std::pair<int, char>>()), nullptr);
  EXPECT_EQ((message.to<std::shared_ptr<Table::Entry>>()), std::nullopt);
}

TEST(Value, OfAnEndedObjectIsNone) {
  Hero hero;
  Value value = &hero;
  EXPECT_EQ(value.as<Hero*>(), &hero);
  EXPECT_THROW(value.as<Ref<Villain>>(), std::invalid_argument);
  hero.end();
  EXPECT_TRUE(value.isNone());
  EXPECT_EQ(value.as<Hero*>(), nullptr);
}

TEST(Table, KeepsTheOrderOfItsKeysAndFindsThem) {
  Table table;
  for (int i = 0; i < 1000; ++i) table[std::to_string(i * 7 % 1000)] = i;
  for (int i = 0; i < 1000; i += 2) EXPECT_TRUE(table.erase(std::to_string(i)));
  EXPECT_FALSE(table.erase("0"));
  ASSERT_EQ(table.size(), 500u);
  EXPECT_EQ(table.begin()->key, "7");
  for (int i = 0; i < 1000; ++i) EXPECT_EQ(table.find(std::to_string(i * 7 % 1000)) != nullptr, i % 2 == 1);
}

}  // namespace
