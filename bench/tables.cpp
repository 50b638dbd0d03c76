/*
 * Measures the reading of a large JSON table, lookups by path in it, and the masking of forbidden
 * words in chat texts. The table is generated as text and parsed by the client's Json and by
 * RapidJSON, and both then answer the same paths. The word filter gets a generated list first and
 * texts of the same kind afterwards. All input is computed or drawn from a fixed seed, so runs can
 * be compared with each other.
 */
#include <fmt/format.h>
#include <rapidjson/document.h>

#include <random>
#include <string>
#include <vector>

#include "bench/bench.h"
#include "core/tables/json_util.h"
#include "core/texts/filter_msg.h"
#include "engine/texts/utf8.h"

using engine::append;
using engine::Json;

namespace {

// 8,000 rows as tables of items have them, 5 MB.
std::string itemTable() {
  // Keys run from 417010000 to 417017999. The comma stands before each row but the first, so none
  // is left over at the end. Doubled braces are literal ones for fmt. Of the numbers, the radius
  // matters later: it is id % 9.
  std::string table = "{";
  for (int id = 0; id < 8000; ++id) {
    table += fmt::format(
        R"({}"{}":{{"id":{},"name":"屠龙宝刀{}","quality":{},"bind":{},"price":{}.5,"icon":"ui_item_{}","model":"model/weapon/{}",)"
        R"("describe":"一把锋利的宝刀，传说中能够斩断一切。佩戴后攻击力大幅提升。","stack":99,"level":{},"career":[1,2,3],"sell":true,)"
        R"("detail":[{{"attribute":"attack","value":{},"use_cond":{{"radius":{},"target":"enemy","cooldown":1500}}}},)"
        R"({{"attribute":"critical","value":0.25,"use_cond":{{"radius":3,"target":"self","cooldown":0}}}}],)"
        R"("sources":["shop","boss","task"],"suit":null,"sort":{}}})",
        id ? "," : "", 417010000 + id, 417010000 + id, id, id % 6, id % 2 == 0, id, id, id, id % 100, id * 3, id % 9,
        id);
  }
  return table + "}";
}

const Bench tables{"tables", [] {
                     const std::string text = itemTable();
                     // With the size in KB as the count, the result is the time per KB.
                     compare("read a table, per KB", nanoseconds(text.size() / 1024, [&] { keep(Json::parse(text)); }),
                             "RapidJSON", nanoseconds(text.size() / 1024, [&] {
                               // A new document for each run, so that its memory is taken and
                               // given back within the measured time, as with the Json that is
                               // dropped on the other side.
                               rapidjson::Document document;
                               keep(document.Parse(text.data(), text.size()));
                             }));

                     const Json table = Json::parse(text);
                     rapidjson::Document document;
                     document.Parse(text.data(), text.size());
                     constexpr int reads = 1'000'000;
                     std::vector<std::string> paths;
                     // 7919 shares no factor with 8000, so the 1,000 paths hit 1,000 different
                     // rows, scattered over the table. For i = 1 the row is 7919, whose radius is
                     // 7919 % 9 = 8; for i = 2 it is 7838.
                     for (int i = 0; i < 1000; ++i)
                       paths.push_back(fmt::format("{}.detail.0.use_cond.radius", 417010000 + i * 7919 % 8000));
                     compare("read a number by path",
                             nanoseconds(reads,
                                         [&] {
                                           int sum = 0;
                                           for (int i = 0; i < reads; ++i)
                                             sum += client::JsonUtil::getInt(table, paths[i % paths.size()]);
                                           keep(sum);
                                         }),
                             "RapidJSON", nanoseconds(1000, [&] {
                               int sum = 0;
                               for (const std::string& path : paths) {
                                 // Only the row's id is cut out of the path; the remaining steps
                                 // are written out in code. This side therefore doesn't pay for
                                 // splitting a path.
                                 const rapidjson::Value& detail =
                                     document[path.substr(0, path.find('.')).c_str()]["detail"];
                                 sum += detail[0]["use_cond"]["radius"].GetInt();
                               }
                               keep(sum);
                             }));
                   }};

// Most texts are made of few characters.
char32_t commonCharacter(std::mt19937& random) { return 0x4E00 + random() % (1 + random() % 2500); }

// 8,000 words of two to five characters, some of them with a blank, and some Latin ones.
std::string wordList(std::mt19937& random) {
  std::string words;
  // Every eighth word is Latin, which makes 1,000 of the 8,000. Each word ends with a line break,
  // the last one too.
  for (int i = 0; i < 8000; ++i) {
    for (int length = 2 + random() % 4; length-- > 0;)
      append(words, i % 8 ? commonCharacter(random) : 'a' + random() % 26);
    words += '\n';
  }
  return words;
}

const Bench filter{"word filter", [] {
                     // Words and texts draw from one generator, the words first. A change to the
                     // word list therefore changes the texts as well.
                     std::mt19937 random(1);
                     client::FilterMsg words;
                     words.CreateRegExpStr(wordList(random));
                     std::vector<std::string> texts(1000);
                     for (std::string& text : texts) {
                       // Between 5 and 24 characters. They have the same leaning towards low
                       // offsets as the words, so that texts and words share many characters.
                       for (int length = 5 + random() % 20; length-- > 0;) append(text, commonCharacter(random));
                     }
                     report("mask a chat text", nanoseconds(texts.size(), [&] {
                              for (const std::string& text : texts) keep(words.GetFilterStr(text));
                            }));
                   }};

}  // namespace
