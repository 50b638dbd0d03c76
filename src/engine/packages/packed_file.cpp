#include "engine/packages/packed_file.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/files/files.h"

namespace engine {
namespace {

struct Close {
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* file) const { zip_fclose(file); }
};

// The best that the format can do, with some room. A size beyond it is damage, and no reason to take that much memory.
bool isPossible(const zip_stat_t& file) { return file.size / 1100 <= file.comp_size; }

std::string textOf(zip_error_t& error) {
  std::string text = zip_error_strerror(&error);
  zip_error_fini(&error);
  return text;
}

std::string bytesOf(zip_t* archive, zip_uint64_t index, const zip_stat_t& file) {
  std::unique_ptr<zip_file_t, Close> opened(zip_fopen_index(archive, index, 0));
  std::string bytes(isPossible(file) ? file.size : 0, '\0');
  char beyond;
  // The check sum is compared where the file ends.
  bool whole = opened && isPossible(file) &&
               zip_fread(opened.get(), bytes.data(), bytes.size()) == zip_int64_t(bytes.size()) &&
               zip_fread(opened.get(), &beyond, 1) == 0;
  if (!whole) throw std::runtime_error(std::string(file.name) + " in it is damaged");
  return bytes;
}

}  // namespace

std::vector<PackedFile> readPackage(const std::string& path) { return unpack(readFile(path)); }

std::vector<PackedFile> unpack(const std::string& package) {
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_buffer_create(package.data(), package.size(), 0, &error);
  std::unique_ptr<zip_t, Close> archive(source ? zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error)
                                               : nullptr);
  if (!archive) {
    if (source) zip_source_free(source);
    throw std::runtime_error(textOf(error));
  }
  std::vector<PackedFile> files;
  for (zip_int64_t i = 0, count = zip_get_num_entries(archive.get(), 0); i < count; ++i) {
    zip_stat_t file;
    constexpr auto wanted = ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_COMP_SIZE;
    if (zip_stat_index(archive.get(), i, 0, &file) != 0 || (file.valid & wanted) != wanted) {
      throw std::runtime_error(zip_strerror(archive.get()));
    }
    if (std::string_view(file.name).ends_with('/')) continue;  // some tools list folders too
    files.push_back({file.name, bytesOf(archive.get(), i, file)});
  }
  return files;
}

void checkPackage(const std::string& path) {
  int failure = 0;
  if (std::unique_ptr<zip_t, Close>(zip_open(path.c_str(), ZIP_RDONLY, &failure))) return;
  zip_error_t error;
  zip_error_init_with_code(&error, failure);
  throw std::runtime_error(path + ": " + textOf(error));
}

std::vector<PackedFile> readFolder(const std::string& path) {
  std::vector<PackedFile> files;
  if (!std::filesystem::exists(path)) return files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(path)) {
    if (!entry.is_regular_file()) continue;
    files.push_back({entry.path().lexically_relative(path).generic_string(), readFile(entry.path())});
  }
  std::sort(files.begin(), files.end(), [](auto& a, auto& b) { return a.name < b.name; });
  return files;
}

}  // namespace engine
