#pragma once
#include <set>
#include <string>

namespace client {

// Tells of packages that a game doesn't have. What the client asks for by itself in every game is no news: it comes in
// one line, when the client ends.
class MissingPackages {
 public:
  void add(const std::string& path);
  void beforeEnd();

 private:
  std::set<std::string> unused_;
};

}  // namespace client
