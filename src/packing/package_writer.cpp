/*
 * Zips files that are already in memory into one archive, in the order of the list, and throws
 * when libzip fails.
 */
#include "packing/package_writer.h"

#include <zip.h>

#include <filesystem>
#include <stdexcept>

namespace client {

void writePackage(const std::string& path, const std::vector<PackedFile>& files) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  int failure = 0;
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &failure);
  if (!archive) throw std::runtime_error("can't write " + path);
  bool added = true;
  for (const PackedFile& file : files) {
    // The 0 leaves the bytes with `files`. libzip reads them in zip_close, so they must live until
    // then.
    zip_source_t* source = zip_source_buffer(archive, file.bytes.data(), file.bytes.size(), 0);
    zip_int64_t index = zip_file_add(archive, file.name.c_str(), source, ZIP_FL_ENC_UTF_8);
    // A DOS date is (year - 1980) << 9 | month << 5 | day: this is 1 January 1980.
    constexpr zip_uint16_t firstDay = 1 << 5 | 1;
    added = added && index >= 0 && zip_file_set_dostime(archive, index, 0, firstDay, 0) == 0;
  }
  if (added && zip_close(archive) == 0) return;
  // Copied before zip_discard frees the archive and this text with it.
  std::string reason = zip_strerror(archive);
  zip_discard(archive);
  throw std::runtime_error("can't write " + path + ": " + reason);
}

}  // namespace client
