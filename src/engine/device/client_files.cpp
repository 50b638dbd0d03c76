#include "engine/device/client_files.h"

#include <algorithm>
#include <cerrno>
#include <span>

#include "engine/device/application.h"
#include "engine/files/files.h"

namespace engine {
namespace fs = std::filesystem;
namespace {

template <class Entries>
std::vector<fs::path> regularFiles(const fs::path& folder) {
  std::vector<fs::path> files;
  std::error_code ignored;
  for (auto& entry : Entries(folder, ignored)) {
    if (entry.is_regular_file(ignored)) files.push_back(entry.path());
  }
  return files;
}

}  // namespace

ClientFiles::ClientFiles() {
  auto& application = the<Application>();
  places_ = {application.writableFolder, application.temporaryFolder, application.packageStore,
             application.dataFolder,     application.microphone,      application.albumPicture};
}

void ClientFiles::check(const Path& path, const std::string& real, bool writes) const {
  auto leadsTo = [&](const std::string& place) {
    const bool isPlace = real == place && !writes;  // what is written lies in a folder, and doesn't replace it
    return !place.empty() && (isPlace || real.starts_with(place + "/"));
  };
  auto leadsToReal = [&](const std::string& place) { return leadsTo(fs::weakly_canonical(place)); };
  const auto places = std::span(places_).first(writes ? writable : places_.size());
  // Most places are written without links, and cost no look at the disk.
  if (std::ranges::any_of(places, leadsTo) || std::ranges::any_of(places, leadsToReal)) return;
  throw fs::filesystem_error("none of the client's files", path, std::make_error_code(std::errc::permission_denied));
}

// Without symbolic links and "..", also where a part of it does not exist yet.
fs::path ClientFiles::resolved(const Path& path, bool writes) const {
  Path real = fs::weakly_canonical(fs::absolute(path));
  check(path, real, writes);
  return real;
}

bool ClientFiles::exists(const Path& path) const {
  std::error_code ignored;
  return fs::exists(path, ignored);
}

size_t ClientFiles::size(const Path& file) const { return exists(file) ? fs::file_size(file) : 0; }

std::string ClientFiles::read(const Path& file) const {
  return readFile(file, [&](const std::string& place) { check(file, place, false); });
}

std::vector<fs::path> ClientFiles::filesIn(const Path& folder) const {
  return regularFiles<fs::directory_iterator>(folder);
}

std::vector<fs::path> ClientFiles::filesBelow(const Path& folder) const {
  return regularFiles<fs::recursive_directory_iterator>(folder);
}

void ClientFiles::write(const Path& file, std::string_view bytes) const { writeFile(toWrite(file), bytes); }
void ClientFiles::move(const Path& from, const Path& to) const { moveFile(toWrite(from), toWrite(to)); }
void ClientFiles::remove(const Path& file) const { fs::remove(toWrite(file)); }

// A folder may be made when files may be written into it.
void ClientFiles::makeFolder(const Path& folder) const {
  fs::create_directories(toWrite(folder / "file").parent_path());
}

std::FILE* ClientFiles::open(const Path& file, const char* mode) const {
  const bool writes = std::string_view(mode) != "rb";
  const Path real = resolved(file, writes);
  if (writes) fs::create_directories(real.parent_path());
  if (std::FILE* opened = std::fopen(real.c_str(), mode)) return opened;
  throw fs::filesystem_error("cannot open", file, std::error_code(errno, std::generic_category()));
}

}  // namespace engine
