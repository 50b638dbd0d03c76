#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/files/gzip.h"
#include "engine/objects/callback.h"
#include "engine/values/json.h"
#include "engine/values/value.h"

namespace engine {
template <class T>
class Class;
}

namespace client {

// The configuration tables of the content, by name. Whoever holds a table or a part of it keeps it when the tables are
// read anew, and sees what others change in it.
class ConfigManager : public Object {
 public:
  void Init();  // reads what has to be known before any script runs: texts, item icons, the lives of assets
  // The text itself when it is no JSON. One that is not saved is read again the next time.
  Json getMiniJson(const std::string& name, bool isSave);
  bool isSaved(const std::string& name) const { return configCache_.contains(name); }
  Json table(const std::string& name);  // for those who can do without it: a saved table that is a map, else null
  int generation() const { return generation_; }  // changes when the tables are forgotten: forget what you made of them
  std::string GetJson(const std::string& name);
  void Dispose();
  std::string unGZip(const std::string& bytes) { return unGZipByte(bytes); }
  std::string unGZipByte(const std::string& bytes) { return gunzip(bytes, 64 << 20); }

  // Which packages stay open for ever, and for how long others do, by path and by type: a list and two maps, or null.
  // Set by whoever keeps the packages.
  Callback<void(Json held, Json livesByPath, Json livesByType)> setAssetLife;

 private:
  std::unordered_map<std::string, Json> configCache_;
  std::unordered_set<std::string> missing_;  // `table` is asked for them again and again
  int generation_ = 0;
};
void describe(Class<ConfigManager> c);

}  // namespace client
