#pragma once
#include <memory>
#include <string>

#include "engine/files/gzip.h"
#include "engine/objects/callback.h"
#include "engine/texts/string_map.h"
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
  // A table by its name, or its plain text when that is no JSON. With `isSave` the table is kept; otherwise the next
  // call reads the file again.
  Json getMiniJson(const std::string& name, bool isSave);
  bool isSaved(const std::string& name) const { return configCache_.contains(name); }
  // For callers that can do without the table: the saved table if it is a map, else null.
  Json table(const std::string& name);
  // Changes when the tables are forgotten: whatever was worked out of them is old then.
  int generation() const { return generation_; }
  std::string GetJson(const std::string& name);
  void Dispose();
  std::string unGZip(const std::string& bytes) { return unGZipByte(bytes); }
  std::string unGZipByte(const std::string& bytes) { return gunzip(bytes, 64 << 20); }

  // Takes the packages that always stay open, and how long the others do by path and by type: a list and two maps, each
  // of them perhaps null. Set by the room that keeps the packages.
  Callback<void(Json held, Json livesByPath, Json livesByType)> setAssetLife;

 private:
  StringMap<Json> configCache_;
  StringSet missing_;  // names without a file, so that `table` looks for each only once
  int generation_ = 0;
};
void describe(Class<ConfigManager> c);

}  // namespace client
