#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>

namespace client {

// The packages below a resource root with their versions: a package has the version of the release in which it last
// changed.
class Release {
 public:
  Release() = default;  // the release before the first one: it has no packages
  Release(std::string root, int32_t version) : Release(std::move(root), version, Release()) {}
  Release(std::string root, int32_t version, const Release& before);

  // Packs content as the next release in a folder that a web server offers, and gives its number. The first is 2: 1 is
  // what a client is installed with.
  static int32_t packNext(const std::string& content, const std::string& servedFolder);

  // Writes the lists of this release beside the root, for a client that comes with these packages.
  void install() const;
  void publish() const;  // writes them among the packages, for a server that offers these

 private:
  static Release fromRecord(const std::string& record);
  std::string record() const;  // what the next release has to know of this one
  void writeVersions(const std::string& file) const;
  std::set<std::string> foreground() const;  // the packages that come before the login
  std::string list() const;                  // zipped

  struct Package {
    int32_t version;
    std::string content;  // a hash of it
  };
  std::string root_;
  int32_t version_ = 0;
  std::map<std::string, Package> packages_;
};

}  // namespace client
