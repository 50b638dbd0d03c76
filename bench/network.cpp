#include <fmt/format.h>

#include <asio/ip/tcp.hpp>
#include <functional>
#include <string>
#include <thread>
#include <unordered_map>

#include "bench/bench.h"
#include "engine/main_loop.h"
#include "engine/scenes.h"
#include "net/byte_array_buffer.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "sample/servers/game_server.h"

using namespace client;

namespace {

constexpr size_t piece = 4096;  // what a connection receives in a step

double cut(const std::string& frame, size_t count) {
  std::string stream;
  for (size_t i = 0; i < count; ++i) stream += frame;
  size_t packets = 0;
  ByteArrayBuffer buffer;  // a connection keeps its own
  double time = nanoseconds(stream.size(), [&] {
    for (size_t at = 0; at < stream.size(); at += piece) {
      buffer.pushByteArray(std::string_view(stream).substr(at, piece));
      while (buffer.next()) ++packets;
    }
  });
  if (packets != 5 * count) throw std::logic_error("packets are lost");
  return time * 1000;
}

const Bench packets{"packets", [] {
  std::string small = GameServer::frame(7, 0, std::string(52, 'x')), big = GameServer::frame(7, 0, std::string(999'988, 'x'));
  compare("a kilobyte of 64-byte frames, cut", cut(small, 15'625), "of a megabyte's frame", cut(big, 1));
}};

const Bench dispatch{"dispatch", [] {
  constexpr int count = 100'000, handlers = 100;
  Services services;
  std::unordered_map<int32_t, std::function<void(const ByteCode&)>> functions;
  int64_t sum = 0;
  for (int id = 10'400'000; id < 10'400'000 + handlers; ++id) {
    the<MsgUtil>().addEventListener(std::to_string(id), [&](const ByteCode& packet) { sum += packet.getTypeId(); });
    functions[id] = [&](const ByteCode& packet) { sum += packet.getTypeId(); };
  }
  std::vector<ByteCode> packets;
  for (int i = 0; i < handlers; ++i) packets.emplace_back(GameServer::frame(10'400'000 + i * 37 % handlers).substr(4));
  auto& manager = NetworkManager::Instance();
  double ours = nanoseconds(count, [&] {
    for (int i = 0; i < count; ++i) manager.OnSocket(packets[i % handlers].getTypeId(), packets[i % handlers]);
  });
  double theirs = nanoseconds(count, [&] {
    for (int i = 0; i < count; ++i) functions.at(packets[i % handlers].getTypeId())(packets[i % handlers]);
  });
  compare("a packet to one of 100 handlers", ours, "std::function by id", theirs);
  keep(sum);
}};

}  // namespace
