#pragma once
#include <cstdint>
#include <map>
#include <string>

namespace sample {

// The packages below a resource root with their versions: each has that of the release in which it last changed.
class Release {
 public:
  Release(std::string root, int32_t version, const Release* before = nullptr);

  void install() const;  // beside the root, for a client that comes with these packages
  void publish() const;  // among them, for a server that offers them

 private:
  std::string versions() const;
  std::string list() const;  // zipped

  std::string root_;
  int32_t version_;
  std::map<std::string, int32_t> packages_;
};

}  // namespace sample
