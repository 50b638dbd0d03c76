#include "engine/values/json.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

TEST(Json, GivesValuesBackInTheirShortestForm) {
  const struct {
    const char *json, *text;
  } cases[] = {
      {"12", "12"},
      {"-9223372036854775808", "-9223372036854775808"},
      {"123456789012345678901234567890", "123456789012345678901234567890"},
      {"2.50", "2.5"},
      {"3.0", "3"},
      {"-0.0", "0"},
      {"0.1", "0.1"},
      {"1e5", "100000"},
      {"1E-7", "1e-07"},
      {"1.5e300", "1.5e+300"},
      {"[007, -00.50, 100, \"a\tb\n00\"]", R"([7,-0.5,100,"a\u0009b\n00"])"},
      {"true", "True"},
      {"null", ""},
      {R"("a\"\\\/\n\u0041\u5c60\ud83d\ude00\ud83dx")", "a\"\\/\nA屠\U0001F600\uFFFDx"},
      {" [1 , {\"a\":\t[ ], \"b\" : {}}, null, false]\r\n", R"([1,{"a":[],"b":{}},null,false])"},
  };
  for (auto [json, text] : cases) EXPECT_EQ(Json::parse(json).toText(), text) << json;
}

TEST(Json, ReadsNumbersOutOfTexts) {
  const struct {
    Json value;
    std::optional<int64_t> integer;
    std::optional<double> real;
  } cases[] = {
      {3.0, 3, 3.0},
      {3.5, {}, 3.5},
      {1e19, {}, 1e19},
      {" +42 ", 42, 42.0},
      {"9007199254740993", 9007199254740993, 9007199254740992.0},
      {"1.5", {}, 1.5},
      {"5 apples", {}, {}},
      {"", {}, {}},
      {true, {}, {}},
  };
  for (const auto& [value, integer, real] : cases) {
    EXPECT_EQ(value.toInteger(), integer) << value.toText();
    EXPECT_EQ(value.toReal(), real) << value.toText();
  }
}

TEST(Json, KeepsTheOrderOfKeysAndFindsEach) {
  for (int count : {3, 8, 9, 3000}) {
    Json map = Json::map();
    for (int i = count; i > 0; --i) map.set(std::to_string(i), i);
    map.set("1", "again");
    Json read = Json::parse(map.toJson());
    ASSERT_EQ(read.entries().size(), size_t(count));
    EXPECT_EQ(read.entries()[0].key.text(), std::to_string(count));
    EXPECT_EQ(read["2"].integer(), 2);
    EXPECT_EQ(read["1"].text(), "again");
    EXPECT_TRUE(read["0"].isNull());
  }
  EXPECT_EQ(Json::parse(R"({"a":1,"b":2,"a":3})").toJson(), R"({"a":3,"b":2})");
}

TEST(Json, SharesListsAndMapsAmongAllWhoHoldThem) {
  Json table = Json::parse(R"({"effects": {"1": "fire"}, "long": "a text that does not fit into the value itself"})");
  Json effects = table["effects"], text = table["long"];
  effects.set("2", "ice");
  EXPECT_EQ(table["effects"].toJson(), R"({"1":"fire","2":"ice"})");
  table = {};
  EXPECT_EQ(effects["1"].text(), "fire");
  EXPECT_EQ(text.text(), "a text that does not fit into the value itself");
}

std::string repeated(std::string_view part, int times) {
  std::string all;
  while (times-- > 0) all += part;
  return all;
}

TEST(Json, MayBeginWithAByteOrderMark) { EXPECT_EQ(Json::parse("\xEF\xBB\xBF[1]").toJson(), "[1]"); }

TEST(Json, NamesTheLineOfAnError) {
  const struct {
    std::string json, error;
  } cases[] = {
      {"", "line 1: a value was expected"},
      {"{\n\"a\": 1\n\"b\": 2}", "line 3: ',' or '}' was expected"},
      {"[1,\n]", "line 2: a value was expected"},
      {"[1", "line 1: ',' or ']' was expected"},
      {"{a: 1}", "line 1: a key was expected"},
      {"{\"a\" 1}", "line 1: ':' was expected"},
      {"[1, -]", "line 1: a value was expected"},
      {"[\"a\nb\",\n]", "line 3: a value was expected"},
      {"1e999", "line 1: a value was expected"},
      {"12 apples", "line 1: the end was expected"},
      {"\"a", "line 1: a text has no end"},
      {"\"\\x\"", "line 1: a text has an unknown escape"},
      {"\"\\u12", "line 1: four hexadecimal digits were expected"},
      {std::string(100'000, '['), "line 1: too many lists and maps within each other"},
      {"[\n" + repeated("0,", 3'000'001), "line 2: too many values"},
  };
  for (const auto& [json, error] : cases) {
    try {
      Json::parse(json);
      ADD_FAILURE() << json.substr(0, 20);
    } catch (const JsonError& failure) {
      EXPECT_EQ(failure.what(), error);
    }
  }
}

TEST(Json, SurvivesAnyInput) {
  const std::string good = R"({"id":[12,-3.5e2,"\u5c60\n"],"m":{"a":true,"b":null,"a long key beyond the value":""}})";
  std::mt19937 random(1);
  for (int round = 0; round < 5000; ++round) {
    std::string text = good;
    for (int change = 0; change < 3; ++change) text[random() % text.size()] = good[random() % good.size()];
    text.resize(random() % (text.size() + 1));
    try {
      std::string written = Json::parse(text).toJson();
      EXPECT_EQ(Json::parse(written).toJson(), written);
    } catch (const JsonError&) {
    }
  }
}
