#include "engine/files/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <fstream>

namespace engine {
namespace fs = std::filesystem;
namespace {

[[noreturn]] void fail(const char* what, const fs::path& file) {
  throw fs::filesystem_error(what, file, std::error_code(errno ? errno : EIO, std::generic_category()));
}

// Without this a file system may remember the new name before the content.
void flushToDisk(const fs::path& file) {
  int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) fail("cannot open", file);
  bool flushed = fsync(opened) == 0;
  int reason = errno;
  close(opened);
  errno = reason;
  if (!flushed) fail("cannot flush", file);
}

// Fills a file beside the target and then gives it the target's name.
template <class Fill>
void replace(const fs::path& target, Fill&& fill) {
  if (target.has_parent_path()) fs::create_directories(target.parent_path());
  fs::path unfinished = target;
  unfinished += ".new";
  try {
    fill(unfinished);
    flushToDisk(unfinished);
    fs::rename(unfinished, target);
  } catch (...) {
    std::error_code ignored;
    fs::remove(unfinished, ignored);
    throw;
  }
}

}  // namespace

std::string readFile(const fs::path& file) {
  std::string bytes(fs::file_size(file), '\0');
  errno = 0;
  std::ifstream in(file, std::ios::binary);
  if (!in.read(bytes.data(), std::streamsize(bytes.size()))) fail("cannot read", file);
  return bytes;
}

void writeFile(const fs::path& file, std::string_view bytes) {
  replace(file, [&](const fs::path& unfinished) {
    errno = 0;
    std::ofstream out(unfinished, std::ios::binary);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.close();
    if (!out) fail("cannot write", file);
  });
}

void moveFile(const fs::path& from, const fs::path& to) {
  flushToDisk(from);
  if (to.has_parent_path()) fs::create_directories(to.parent_path());
  std::error_code failure;
  fs::rename(from, to, failure);
  if (!failure) return;
  if (failure != std::errc::cross_device_link) throw fs::filesystem_error("cannot move", from, to, failure);
  replace(to,
          [&](const fs::path& unfinished) { fs::copy_file(from, unfinished, fs::copy_options::overwrite_existing); });
  fs::remove(from);
}

}  // namespace engine
