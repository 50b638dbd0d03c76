/*
 * Answers GET requests with files from the folder, whole or from some byte on, or with a fault
 * that was ordered. `answer` notes the request, which also takes the next fault for its path, and
 * then chooses the reply. `sendFile` gives the library a provider that reads the file piece by
 * piece while it is being sent. Answers run on the library's threads, so the mutex guards the
 * faults and the record, while speed and ending are atomics that a running answer reads anew.
 */
#include "sample/servers/resource_server.h"

#include <fmt/chrono.h>
#include <httplib.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/files/files.h"

namespace client {
namespace {

constexpr const char* contentType = "application/octet-stream";

// The text has whole seconds only. `sendFile` compares it with If-Range character by character, so
// the format must stay the same for both.
std::string lastModified(const std::string& file) {
  auto time = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(file));
  auto seconds = std::chrono::time_point_cast<std::chrono::seconds>(time);
  return fmt::format("{:%a, %d %b %Y %H:%M:%S GMT}", fmt::gmtime(std::chrono::system_clock::to_time_t(seconds)));
}

// Chunked sending carries no total length; `done` marks the end instead. The provider runs after
// the handler has returned, so it keeps its own copy of the file name.
void sendInChunks(const std::string& file, httplib::Response& response) {
  response.set_chunked_content_provider(contentType, [file](size_t, httplib::DataSink& sink) {
    std::string content = readFile(file);
    sink.write(content.data(), content.size());
    sink.done();
    return true;
  });
}

}  // namespace

ResourceServer::ResourceServer(std::string folder) : folder_(std::move(folder)) {
  server_.answers().Get(".*", [this](const auto& request, auto& response) { answer(request, response); });
  server_.start();
}

// A stalled answer waits for this flag or for its client to go. It must be set before the members
// are destroyed, because the end of `server_` waits for such answers.
ResourceServer::~ResourceServer() { ending_ = true; }

// Replaces faults still waiting for that path instead of adding to them.
void ResourceServer::misbehave(const std::string& path, std::deque<ServerFault> faults) {
  std::lock_guard lock(mutex_);
  faults_[path] = std::move(faults);
}

std::vector<std::string> ResourceServer::requests() const {
  std::lock_guard lock(mutex_);
  return requests_;
}

// Uses up one fault for each request: with {cut, none, stall}, the second request goes well and
// the third stalls. A path without faults gets an empty queue and so `none`.
ServerFault ResourceServer::note(const httplib::Request& request) {
  std::lock_guard lock(mutex_);
  std::string range = request.get_header_value("Range");
  requests_.push_back(range.empty() ? request.path : request.path + " " + range);
  auto& faults = faults_[request.path];
  if (faults.empty()) return ServerFault::none;
  ServerFault fault = faults.front();
  faults.pop_front();
  return fault;
}

void ResourceServer::answer(const httplib::Request& request, httplib::Response& response) {
  ServerFault fault = note(request);
  std::string file = folder_ + request.path;
  // A path with ".." in it counts as missing, and so does a folder.
  bool exists = request.path.find("..") == std::string::npos && std::filesystem::is_regular_file(file);
  // These two faults are tested before the file is looked at, so they also come for a file that
  // doesn't exist. A missing file with `noLength` gives 404.
  if (fault == ServerFault::webPage) {
    response.set_content("<html>Please log in</html>", "text/html");
  } else if (fault == ServerFault::serverError) {
    response.status = 500;
  } else if (fault == ServerFault::notFound || !exists) {
    response.status = 404;
  } else if (fault == ServerFault::noLength) {
    sendInChunks(file, response);
  } else {
    sendFile(file, fault, request, response);
  }
}

// How much may go out now.
size_t ResourceServer::nextPiece() const {
  constexpr int piecesPerSecond = 10;
  if (bytesPerSecond == 0) return 1 << 20;
  std::this_thread::sleep_for(std::chrono::milliseconds(1000 / piecesPerSecond));
  // At 10000 bytes per second this is 1000 bytes after each pause of 100 ms. Below 10 the division
  // gives 0, and a piece of no bytes would never bring the answer to its end, hence at least 1.
  return size_t(std::max(bytesPerSecond / piecesPerSecond, 1));
}

void ResourceServer::sendFile(const std::string& file, ServerFault fault, const httplib::Request& request,
                              httplib::Response& response) {
  // The library would cut the range out of what we send, but we decide ourselves what goes out.
  auto ranges = std::exchange(const_cast<httplib::Request&>(request).ranges, {});
  std::string modified = lastModified(file);
  response.set_header("Last-Modified", modified);
  // A client that holds part of an older file must get the new one whole, or it would join pieces
  // of two versions.
  bool isSame = !request.has_header("If-Range") || request.get_header_value("If-Range") == modified;

  size_t size = std::filesystem::file_size(file), start = 0;
  if (!ranges.empty() && isSame && fault != ServerFault::ignoreRange) {
    start = size_t(ranges[0].first);
    response.status = start < size ? 206 : 416;
    response.set_header("Content-Range", start < size ? fmt::format("bytes {}-{}/{}", start, size - 1, size)
                                                      : fmt::format("bytes */{}", size));
  }
  // Reached with a 416, and with an empty file, which has nothing to provide.
  if (start >= size) return;

  // Shared because the library stores the provider in a copyable function, which a stream alone
  // would not allow, and calls it after this method has returned.
  auto content = std::make_shared<std::ifstream>(file, std::ios::binary);
  content->seekg(std::streamoff(start));
  bool breaksOff = fault == ServerFault::cut || fault == ServerFault::stall;
  // The full length is announced even when only half will come: of 100 bytes the client gets 50
  // and can tell that the rest is missing.
  size_t length = size - start;
  response.set_content_provider(
      length, contentType,
      [this, fault, content, left = breaksOff ? length / 2 : length](size_t, size_t, httplib::DataSink& sink) mutable {
        // Holds the connection open in silence until the client goes or the server ends. Returning
        // false then breaks the answer off, as `cut` does without waiting.
        while (left == 0 && fault == ServerFault::stall && !ending_ && sink.is_writable()) {
          std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (left == 0) return false;
        std::string piece(std::min(left, nextPiece()), '\0');
        content->read(piece.data(), std::streamsize(piece.size()));
        left -= piece.size();
        return sink.write(piece.data(), piece.size());
      });
}

}  // namespace client
