#pragma once
#include <stdlib.h>

#include <filesystem>

// An empty folder that is gone after the test.
class TemporaryFolder {
 public:
  TemporaryFolder() : path_((std::filesystem::temp_directory_path() / "client XXXXXX").string()) {
    if (!mkdtemp(path_.data())) throw std::filesystem::filesystem_error("no temporary folder", std::error_code());
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path_); }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::string& path() const { return path_; }
  std::string operator/(const std::string& name) const { return path_ + "/" + name; }

 private:
  std::string path_;
};
