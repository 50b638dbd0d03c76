#include <fmt/format.h>
#include <rapidjson/document.h>

#include <string>
#include <vector>

#include "bench/bench.h"
#include "engine/json.h"

namespace {

// 8,000 rows as tables of items have them, 5 MB.
std::string itemTable() {
  std::string table = "{";
  for (int id = 0; id < 8000; ++id) {
    table += fmt::format(
        R"({}"{}":{{"id":{},"name":"屠龙宝刀{}","quality":{},"bind":{},"price":{}.5,"icon":"ui_item_{}","model":"model/weapon/{}",)"
        R"("describe":"一把锋利的宝刀，传说中能够斩断一切。佩戴后攻击力大幅提升。","stack":99,"level":{},"career":[1,2,3],"sell":true,)"
        R"("detail":[{{"attribute":"attack","value":{},"use_cond":{{"radius":{},"target":"enemy","cooldown":1500}}}},)"
        R"({{"attribute":"critical","value":0.25,"use_cond":{{"radius":3,"target":"self","cooldown":0}}}}],)"
        R"("sources":["shop","boss","task"],"suit":null,"sort":{}}})",
        id ? "," : "", 417010000 + id, 417010000 + id, id, id % 6, id % 2 == 0, id, id, id, id % 100, id * 3, id % 9, id);
  }
  return table + "}";
}

const Bench tables{"tables", [] {
  const std::string text = itemTable();
  fmt::print("  {} bytes\n", text.size());
  compare("read a table (per byte)", nanoseconds(text.size(), [&] { keep(engine::Json::parse(text)); }), "RapidJSON",
          nanoseconds(text.size(), [&] {
            rapidjson::Document document;
            document.Parse(text.data(), text.size());
            keep(document);
          }));
}};

}  // namespace
