/*
 * Checks the filter that masks forbidden words in names and chat. FilterMsg takes words, one per
 * line or one by one, and replaces each match with a single star; FilterText builds on the tables
 * "role" and "subRole" and picks the words by the kind of text. Besides the matching rules, the
 * tests use word lists and texts large enough to show a search whose time explodes.
 */
#include <gtest/gtest.h>

#include "core/texts/filter_text.h"
#include "engine/log.h"
#include "tests/script_texts.h"

using namespace client;

namespace {

TEST(WordFilter, MasksEachWordWithOneStar) {
  // The leftmost match wins, then the word listed first: "ab" before "abc" leaves "cd". A blank
  // within a word matches any run of white space or none, so "b a" also finds "ba". Brackets stand
  // for themselves, and "." takes one whole character, even one of four bytes.
  const struct {
    const char *words, *text, *masked;
  } cases[] = {
      {"坏人", "坏人说坏人是坏人", "*说*是*"},
      {"ab\naab", "aab", "*"},
      {"ab\nabc", "abcd", "*cd"},
      {"b a\nd",
       "ba b\ta b\xE3\x80\x80"
       "a",
       "* * *"},
      {"(gm)\n gm2 \n", "(gm) gm2", "* *"},
      {"a.c", "abc a\U0001F600c ac", "* * ac"},
      {"ab\r\n\r\ncd\r\n", "ab\\cd", "*\\*"},
      {"a", "***", "***"},
      {"a",
       "\xFF"
       "a",
       "\xFF*"},
      {"a", "", ""},
  };
  for (auto [words, text, masked] : cases) {
    FilterMsg filter;
    filter.CreateRegExpStr(words);
    EXPECT_EQ(filter.GetFilterStr(text), masked) << text;
    // Stars that were in the text from the start are no finding, hence the comparison with the
    // text.
    EXPECT_EQ(filter.Validate(text), std::string(masked).find('*') != std::string::npos && text != masked) << text;
  }
}

TEST(WordFilter, GoesOnWithoutWordsThatAreNoPatterns) {
  Services services;
  FilterMsg filter;
  // If "b*" were used, it would turn "bad" into "*ad", as it is listed first. The last word is
  // costly for a matcher that backtracks: 200 times "a" without a "!" can be split among its parts
  // in a vast number of ways.
  filter.CreateRegExpStr("b[a\nb*\nbad\na+a+a+a+a+a+a+a+a+a+!");
  EXPECT_EQ(the<Log>().count("The word filter can't use"), 2u);
  std::string hard(200, 'a');
  EXPECT_EQ(filter.GetFilterStr(hard + "bad"), hard + "*");
}

TEST(WordFilter, TakesThousandsOfWordsWithTheSameStart) {
  FilterMsg filter;
  for (int i = 10000; i < 30000; ++i) filter.AddWord("word" + std::to_string(i));
  EXPECT_EQ(filter.GetFilterStr("word10000 word29999 word30000"), "* * word30000");
}

TEST(WordFilter, SearchesALongTextOnce) {
  FilterMsg filter;
  for (int i = 0; i < 200; ++i) filter.AddWord("a+b" + std::to_string(i));
  // A search begun anew at each "a" would run to the end of the text 2000 times for each of the
  // 200 words.
  const std::string text(2000, 'a');
  EXPECT_EQ(filter.GetFilterStr(text + "b7!"), "*!");
  EXPECT_EQ(filter.GetFilterStr(text), text);
  EXPECT_FALSE(filter.Validate(text));
}

TEST(WordFilter, ChecksNamesAndChat) {
  Services services;
  // Without its tables the filter can't be made. The failure isn't kept: once the texts are set,
  // the same call succeeds.
  EXPECT_THROW(the<FilterText>(), std::runtime_error);
  setScriptTexts({{"role", "12345\n67"}, {"subRole", "gm"}});
  auto& filter = the<FilterText>();
  // Chat is checked against both tables, and two words side by side give two stars. A kind that is
  // not known, such as 2, gives no text and finds nothing invalid.
  EXPECT_EQ(filter.GetFilterStr("gm67", FilterText::CHAT), "**");
  EXPECT_EQ(filter.GetFilterStr("gm67", 2), std::nullopt);
  EXPECT_TRUE(filter.IsInvalid("a12345", false, FilterText::ROLE));
  EXPECT_FALSE(filter.IsInvalid("a b", false, FilterText::ROLE));
  // The flag makes a blank invalid by itself, though no word matches.
  EXPECT_TRUE(filter.IsInvalid("a b", true, FilterText::ROLE));
  EXPECT_FALSE(filter.IsInvalid("gm 67", true, 2));
}

}  // namespace
