#pragma once
#include <chrono>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <system_error>

namespace client {

// A TCP connection to a numeric address, from the attempt to make it until its end.
class TcpSocket {
 public:
  using Patience = std::chrono::milliseconds;

  // Begins to connect. Throws when there can be no such address.
  TcpSocket(const std::string& address, int port);
  ~TcpSocket();

  // Lets the attempt go on for no longer than `patience`. Returns how it ended, or operation_in_progress.
  std::error_code connect(Patience patience);

  // Takes what has arrived, as far as there is room. A server that has hung up gives nothing, and no error.
  size_t receive(std::span<char> room, std::error_code& error);
  // Sends all of the bytes, or returns an error: timed_out when the server doesn't read for as long as `patience`.
  std::error_code send(std::string_view bytes, Patience patience);

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace client
