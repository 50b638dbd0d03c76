#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <utility>

namespace client {

// The packages below a resource root with their versions: each has that of the release in which it last changed.
class Release {
 public:
  Release() = default;  // none
  Release(std::string root, int32_t version) : Release(std::move(root), version, Release()) {}
  Release(std::string root, int32_t version, const Release& before);

  void install() const;  // beside the root, for a client that comes with these packages
  void publish() const;  // among them, for a server that offers them

 private:
  std::string versions() const;
  std::string list() const;  // zipped

  struct Package {
    int32_t version;
    size_t content;  // a hash of it
  };
  std::string root_;
  int32_t version_ = 0;
  std::map<std::string, Package> packages_;
};

}  // namespace client
