/*
 * Keeps a TCP connection on which connecting and sending wait no longer than the caller allows.
 * The constructor starts the connect; `connect` and `send` then run the one context that all
 * sockets share, until their own Outcome is filled or the time is up. No handler runs outside such
 * a wait, so one socket's wait may finish another's operation. An empty Outcome means that the
 * operation still runs, an error code of zero that it succeeded.
 */
#include "net/tcp_socket.h"

#include <fmt/format.h>

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <optional>
#include <stdexcept>

#include "engine/objects/services.h"

namespace client {
namespace {

using Outcome = std::optional<std::error_code>;
using Time = std::chrono::steady_clock;

// Where all sockets wait, one at a time.
struct Waiting {
  std::shared_ptr<asio::io_context> context = std::make_shared<asio::io_context>();
};

asio::ip::tcp::endpoint endpoint(const std::string& address, int port) {
  std::error_code error;
  auto numeric = asio::ip::make_address(address, error);
  if (error || !std::in_range<uint16_t>(port)) {
    throw std::invalid_argument(fmt::format("\"{}\", port {}, is no address to connect to", address, port));
  }
  return {numeric, uint16_t(port)};
}

}  // namespace

struct TcpSocket::Parts {
  std::shared_ptr<asio::io_context> context = engine::the<Waiting>().context;
  asio::ip::tcp::socket socket{*context};
  // Shared with the operation: one that was given up is told so later, when another socket waits.
  std::shared_ptr<Outcome> connect = std::make_shared<Outcome>();

  static auto into(std::shared_ptr<Outcome> outcome) {
    return [outcome](std::error_code error) { *outcome = error; };
  }
  std::error_code wait(const Outcome& outcome, Time::time_point end, std::errc otherwise) {
    // A context that has run out of work stays stopped until it is restarted. The poll takes what
    // is ready, so even a patience of zero notices a finished operation.
    context->restart();
    context->poll();
    // The handler that ran may belong to another socket, so one round need not fill this outcome.
    while (!outcome && context->run_one_until(end)) {
    }
    return outcome ? *outcome : std::make_error_code(otherwise);
  }
};

TcpSocket::TcpSocket(const std::string& address, int port) : parts_(std::make_unique<Parts>()) {
  auto server = endpoint(address, port);
  parts_->socket.open(server.protocol());
  parts_->socket.set_option(asio::socket_base::reuse_address(true));
  parts_->socket.set_option(asio::ip::tcp::no_delay(true));  // every frame is a request that somebody waits for
  parts_->socket.non_blocking(true);
  parts_->socket.async_connect(server, Parts::into(parts_->connect));
}

TcpSocket::~TcpSocket() {
  std::error_code ignored;
  parts_->socket.shutdown(asio::ip::tcp::socket::shutdown_both, ignored);
}

std::error_code TcpSocket::connect(Patience patience) {
  return parts_->wait(*parts_->connect, Time::now() + patience, std::errc::operation_in_progress);
}

size_t TcpSocket::receive(std::span<char> room, std::error_code& error) {
  // Zero also stands for a closed connection. Returning here keeps `read_some` from reporting that
  // end as an error.
  size_t ready = parts_->socket.available(error);
  if (error || ready == 0) return 0;
  return parts_->socket.read_some(asio::buffer(room.data(), room.size()), error);
}

std::error_code TcpSocket::send(std::string_view bytes, Patience patience) {
  auto end = Time::now() + patience;
  auto& socket = parts_->socket;
  std::error_code error;
  while (!error && !bytes.empty()) {
    // If the system takes 600 of 1000 bytes, the other 400 stay for the next round; on an error it
    // takes none.
    bytes.remove_prefix(socket.write_some(asio::buffer(bytes), error));
    if (error != asio::error::would_block) continue;
    auto writable = std::make_shared<Outcome>();
    socket.async_wait(socket.wait_write, Parts::into(writable));
    // Takes the place of would_block: success lets the loop write again, and timed_out ends it.
    // `end` is set once, for all waits of the call together.
    error = parts_->wait(*writable, end, std::errc::timed_out);
  }
  return error;
}

}  // namespace client
