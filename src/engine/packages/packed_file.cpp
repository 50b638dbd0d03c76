#include "engine/packages/packed_file.h"

#include <zip.h>

#include <algorithm>
#include <memory>
#include <span>
#include <stdexcept>

#include "engine/device/client_files.h"

namespace engine {
namespace {

struct Close {
  void operator()(zip_t* archive) const { zip_discard(archive); }
  void operator()(zip_file_t* file) const { zip_fclose(file); }
};

// The best that the format can do, with some room. A size beyond it is damage, and no reason to take that much memory.
bool isPossible(const zip_stat_t& file) { return file.size / 1100 <= file.comp_size; }

std::runtime_error damaged(const zip_stat_t& file) {
  return std::runtime_error(std::string(file.name) + " in it is damaged");
}

std::string textOf(zip_error_t& error) {
  std::string text = zip_error_strerror(&error);
  zip_error_fini(&error);
  return text;
}

using Archive = std::unique_ptr<zip_t, Close>;

// The archive owns the source from here on.
Archive openArchive(zip_source_t* source, zip_error_t& error) {
  zip_stat_t whole;
  zip_stat_init(&whole);
  // The library takes no bytes at all for an archive without files.
  if (source && zip_source_stat(source, &whole) == 0 && whole.size == 0) {
    zip_error_set(&error, ZIP_ER_NOZIP, 0);
  } else if (Archive archive{source ? zip_open_from_source(source, ZIP_RDONLY, &error) : nullptr}) {
    return archive;
  }
  zip_source_free(source);
  throw std::runtime_error(textOf(error));
}

std::vector<zip_stat_t> filesOf(zip_t* archive) {
  std::vector<zip_stat_t> files;
  for (zip_int64_t i = 0, count = zip_get_num_entries(archive, 0); i < count; ++i) {
    zip_stat_t file;
    constexpr auto wanted = ZIP_STAT_INDEX | ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_COMP_SIZE;
    if (zip_stat_index(archive, i, 0, &file) != 0 || (file.valid & wanted) != wanted) {
      throw std::runtime_error(zip_strerror(archive));
    }
    if (!isPossible(file)) throw damaged(file);
    if (!std::string_view(file.name).ends_with('/')) files.push_back(file);  // some tools list folders too
  }
  return files;
}

// Reads a file to its end, where its checksum is compared. Of a file longer than the room, only the end stays there.
void readThrough(zip_t* archive, const zip_stat_t& file, std::span<char> room) {
  std::unique_ptr<zip_file_t, Close> opened(zip_fopen_index(archive, file.index, 0));
  if (!opened) throw damaged(file);
  for (zip_uint64_t left = file.size, part; left > 0; left -= part) {
    part = std::min<zip_uint64_t>(left, room.size());
    if (zip_fread(opened.get(), room.data(), part) != zip_int64_t(part)) throw damaged(file);
  }
  char beyond;
  if (zip_fread(opened.get(), &beyond, 1) != 0) throw damaged(file);
}

}  // namespace

std::vector<PackedFile> readPackage(const ClientFiles& files, const std::string& path) {
  return unpack(files.read(path), largestPackage);
}

std::vector<PackedFile> unpack(const std::string& package, size_t mostBytes) {
  zip_error_t error;
  zip_error_init(&error);
  Archive archive = openArchive(zip_source_buffer_create(package.data(), package.size(), 0, &error), error);
  std::vector<PackedFile> files;
  for (const zip_stat_t& file : filesOf(archive.get())) {
    if (file.size > mostBytes) throw std::runtime_error("it unpacks to too many bytes");
    mostBytes -= file.size;
    files.push_back({file.name, std::string(file.size, '\0')});
    readThrough(archive.get(), file, files.back().bytes);
  }
  return files;
}

void checkPackage(const ClientFiles& files, const std::string& path) {
  zip_error_t error;
  zip_error_init(&error);
  Archive archive = openArchive(zip_source_filep_create(files.open(path, "rb"), 0, 0, &error), error);
  char room[1 << 16];
  for (const zip_stat_t& file : filesOf(archive.get())) readThrough(archive.get(), file, room);
}

std::vector<PackedFile> readFolder(const std::string& path) {
  std::vector<PackedFile> files;
  const ClientFiles disk;
  for (auto& file : disk.filesBelow(path)) {
    files.push_back({file.lexically_relative(path).generic_string(), disk.read(file)});
  }
  std::sort(files.begin(), files.end(), [](auto& a, auto& b) { return a.name < b.name; });
  return files;
}

}  // namespace engine
