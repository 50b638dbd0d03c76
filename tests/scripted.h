#pragma once
#include <map>
#include <string>

#include "engine/values/value.h"
#include "tests/stepping.h"

// A client whose scripts run and see all its classes, with the tables that a test gives it.
//
//   Scripted lua({{"robot", R"({"7": {"jid": 70}})"}});
//   lua.run("monster = AnData.New(); monster.cid = '7'");
//   lua.tell("monster.modelPath, monster.hp")    "Monster/70 1.0"
class Scripted {
 public:
  using Tables = std::map<std::string, std::string>;

  explicit Scripted(Tables tables = {});
  void restart(Tables tables);  // as after an update

  engine::Value run(const std::string& script);      // gives its first result, and throws what it throws
  std::string tell(const std::string& expressions);  // their values as texts, with blanks between

 private:
  Stepped stepped_;
};
