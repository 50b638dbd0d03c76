#pragma once
#include <map>
#include <string>

namespace engine {

// The texts of the screens by key, in the player's language.
class Localization {
 public:
  // A key without a text is shown itself.
  const std::string& Get(const std::string& key) const {
    auto found = texts_.find(key);
    return found == texts_.end() ? key : found->second;
  }
  void setTexts(std::map<std::string, std::string> texts) {
    texts_ = std::move(texts);
    ++version_;
  }
  int version() const { return version_; }  // another one after each change

 private:
  std::map<std::string, std::string> texts_;
  int version_ = 0;
};

}  // namespace engine
