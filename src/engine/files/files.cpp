#include "engine/files/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <fstream>

namespace engine {
namespace fs = std::filesystem;
namespace {

[[noreturn]] void fail(const char* what, const fs::path& file) {
  throw fs::filesystem_error(what, file, std::error_code(errno ? errno : EIO, std::generic_category()));
}

class OpenFile {
 public:
  explicit OpenFile(const fs::path& file) : file_(open(file.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC)) {
    if (file_ < 0) fail("cannot open", file);
  }
  ~OpenFile() { close(file_); }
  OpenFile(const OpenFile&) = delete;
  operator int() const { return file_; }

 private:
  int file_;
};

// Without this a file system may remember the new name before the content.
void flushToDisk(const fs::path& file) {
  const OpenFile opened(file);
  if (fsync(opened) != 0) fail("cannot flush", file);
}

// Asking the system is quicker than following the path's links.
std::string placeOf(const OpenFile& opened) {
  char place[PATH_MAX];
  const ssize_t size = readlink(("/proc/self/fd/" + std::to_string(opened)).c_str(), place, sizeof place);
  return {place, size_t(std::max<ssize_t>(size, 0))};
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

std::string readFile(const fs::path& file, const PlaceCheck& check) {
  const OpenFile opened(file);
  if (check) check(placeOf(opened));
  struct stat state;
  errno = 0;
  if (fstat(opened, &state) != 0 || !S_ISREG(state.st_mode)) fail("cannot read", file);
  std::string bytes(size_t(state.st_size), '\0');
  for (size_t done = 0; done < bytes.size();) {
    errno = 0;
    const ssize_t size = read(opened, bytes.data() + done, bytes.size() - done);
    if (size <= 0) fail("cannot read", file);
    done += size_t(size);
  }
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
