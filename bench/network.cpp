/*
 * Times the way of a packet through the client in four steps: cutting a byte stream into frames,
 * finding the handler for an id, reading from real sockets up to a script or handler, and holding
 * 200 connections while the main loop runs. The packets come from a GameServer in the same process
 * or from its frame function. Several of the benches count what arrives and throw if packets are
 * missing, so a fast result can't come from lost work.
 */
#include <fmt/format.h>

#include <asio/ip/tcp.hpp>
#include <functional>
#include <string>
#include <thread>
#include <unordered_map>

#include "bench/bench.h"
#include "core/application/game_manager.h"
#include "engine/clock.h"
#include "engine/loop/main_loop.h"
#include "engine/script/script_machine.h"
#include "net/byte_array_buffer.h"
#include "net/msg_util.h"
#include "net/network_manager.h"
#include "sample/servers/game_server.h"

using namespace client;

namespace {

constexpr size_t piece = 4096;  // what a connection receives in a step

// Gives the nanoseconds for 1000 bytes of stream: the work is divided by the bytes, then
// multiplied by 1000. The stream is built before the clock starts.
double cut(const std::string& frame, size_t count) {
  std::string stream;
  for (size_t i = 0; i < count; ++i) stream += frame;
  size_t packets = 0;
  ByteArrayBuffer buffer;  // a connection keeps its own
  double time = nanoseconds(stream.size(), [&] {
    for (size_t at = 0; at < stream.size(); at += piece) {
      // The last piece may be shorter, as substr stops at the end: 1,000,000 bytes make 244 full
      // pieces and one of 576. A small frame is complete within its piece, while the big one needs
      // all 245 before next can return it.
      buffer.pushByteArray(std::string_view(stream).substr(at, piece));
      while (buffer.next()) ++packets;
    }
  });
  // Relies on nanoseconds running the work five times; if that number changes, this check has to
  // change with it.
  if (packets != 5 * count) throw std::logic_error("packets are lost");
  return time * 1000;
}

void cutPackets() {
  // Both streams are exactly 1,000,000 bytes long, since a frame adds 12 bytes to its body: 15,625
  // times 52 + 12, and once 999,988 + 12. So the two times differ only by the size of the frames.
  std::string small = GameServer::frame(7, 0, std::string(52, 'x')),
              big = GameServer::frame(7, 0, std::string(999'988, 'x'));
  compare("a kilobyte of 64-byte frames, cut", cut(small, 15'625), "of a megabyte's frame", cut(big, 1));
}
const Bench packets{"packets", cutPackets};

void dispatchPackets() {
  constexpr int count = 100'000, handlers = 100;
  Services services;
  std::unordered_map<int32_t, std::function<void(const ByteCode&)>> functions;
  int64_t sum = 0;
  for (int id = 10'400'000; id < 10'400'000 + handlers; ++id) {
    the<MsgUtil>().addEventListener(std::to_string(id), [&](const ByteCode& packet) { sum += packet.getTypeId(); });
    functions[id] = [&](const ByteCode& packet) { sum += packet.getTypeId(); };
  }
  std::vector<ByteCode> packets;
  // 37 and 100 share no factor, so each id occurs once, but not in order: offsets 0, 37, 74, 11
  // and so on. The first four bytes of the frame are dropped before the packet is made.
  for (int i = 0; i < handlers; ++i) packets.emplace_back(GameServer::frame(10'400'000 + i * 37 % handlers).substr(4));
  auto& manager = NetworkManager::Instance();
  double ours = nanoseconds(count, [&] {
    for (int i = 0; i < count; ++i) manager.OnSocket(packets[i % handlers].getTypeId(), packets[i % handlers]);
  });
  double theirs = nanoseconds(count, [&] {
    for (int i = 0; i < count; ++i) functions.at(packets[i % handlers].getTypeId())(packets[i % handlers]);
  });
  compare("a packet to one of 100 handlers", ours, "std::function by id", theirs);
  // Both kinds of handler add to this sum, and using it here keeps the compiler from dropping
  // their work.
  keep(sum);
}
const Bench dispatch{"dispatch", dispatchPackets};

// Three connections, each with 30 packets for every step.
struct Traffic {
  static constexpr int connections = 3, steps = 20, count = connections * 30 * steps, rounds = 40;

  Traffic() {
    // The bare sockets and the manager's connections go to the same server, so sendToAll gives
    // both sides the same bytes. The loop below waits for all six visits, since a connection the
    // server has not yet taken would miss the first packets.
    for (int i = 0; i < connections; ++i) sockets.emplace_back(context).connect(door);
    for (const char* name : {"", "Chat", "Voice"}) manager.SendConnect("127.0.0.1", server.port(), name);
    while (server.visits() < 2 * connections) std::this_thread::yield();
    manager.onFixedStep();
  }
  void send() {
    std::string packets;
    // 600 frames of 64 bytes are 38,400 bytes for each connection. Ten reads of 4096 bytes can
    // drain them, so 20 steps leave room for late bytes.
    for (int i = 0; i < 30 * steps; ++i) packets += GameServer::frame(7, 0, std::string(52, 'x'));
    server.sendToAll(packets);
  }
  void step() {
    for (int i = 0; i < steps; ++i) manager.onFixedStep();
  }
  double ofClient() {
    // The server sends to both sides, but only one is timed. The other has to be emptied before
    // each send, or its unread bytes would pile up round after round.
    return quietest([this] { readBare(), send(); }, [this] { step(); });
  }
  double ofBareReads() {
    return quietest([this] { step(), send(); }, [this] { readBare(); });
  }
  // The rounds are short, and the server's thread disturbs many of them.
  template <class Prepare, class Work>
  double quietest(Prepare prepare, Work work) {
    double best = 1e300;
    for (int i = 0; i < rounds; ++i) best = std::min(best, nanoseconds(count, prepare, work));
    return best;
  }
  static void expectAll(int handled) {
    // A lower bound, 40 * 1800 = 72,000, because the work may run more than once in a round.
    if (handled < rounds * count) throw std::logic_error("packets are lost");
  }
  void readBare() {
    char bytes[piece];
    for (int i = 0; i < steps; ++i) {
      for (auto& socket : sockets) {
        // These sockets block, so a read with nothing available would hang the bench.
        if (socket.available()) socket.read_some(asio::buffer(bytes));
      }
    }
  }

  Services services;
  GameServer server;
  NetworkManager& manager = NetworkManager::Instance();
  asio::io_context context;
  // The order of the members matters: the door needs the port of a server that exists already, and
  // the sockets need the context, which must also outlive them.
  asio::ip::tcp::endpoint door{asio::ip::address_v4::loopback(), uint16_t(server.port())};
  std::vector<asio::ip::tcp::socket> sockets;
};

void receivePackets() {
  // Made before the traffic and so destroyed after it, as the manager's steps call into this
  // script.
  ScriptMachine scripts;
  scripts.runText(R"(
    local count = 0
    Network = {OnSocket = function(id, body, code) count = count + 1 end}
    function heard() return count end)");
  Traffic traffic;
  GameManager::Instance().GetLuaFunction = [&](const std::string& name) {
    return scripts.find(name).share<Function>();
  };
  compare("a packet from the socket to a script", traffic.ofClient(), "bare reads", traffic.ofBareReads());
  traffic.expectAll(scripts.call("heard")->front().as<int>());
  int handled = 0;
  // Added only now, so that the first comparison finds no listener for 7 and measures the way to
  // the script.
  the<MsgUtil>().addEventListener("7", [&](auto&) { ++handled; });
  compare("… to its handler", traffic.ofClient(), "bare reads", traffic.ofBareReads());
  traffic.expectAll(handled);
}
const Bench received{"received", receivePackets};

void holdConnections() {
  constexpr int count = 200, seconds = 10;
  Services services;
  GameServer server;
  server.openWorld("sample/content");
  ScriptMachine scripts;
  scripts.runText("function hear() end");
  // The game manager also keeps the timers going, and so the heartbeat.
  GameManager::Instance().GetLuaFunction = [&](auto&) { return scripts.find("hear").share<Function>(); };
  auto& manager = NetworkManager::Instance();
  manager.SendConnect("127.0.0.1", server.port());
  // The first connection has no name, and the other 199 are called "1" to "199"; only the named
  // ones send the request below.
  for (int i = 1; i < count; ++i) manager.SendConnect("127.0.0.1", server.port(), std::to_string(i));
  for (int i = 1; i < count; ++i) manager.SendSocket(10400108, std::to_string(i));  // the scene and its courier
  auto& loop = the<MainLoop>();
  double busy = 0, longest = 0;
  const int frames = seconds * loop.framesPerSecond;
  for (int i = 0; i < frames; ++i) {
    double start = the<Clock>().seconds();
    loop.frame();
    double time = the<Clock>().seconds() - start;
    busy += time;
    longest = std::max(longest, time);
    // Sleeps for the rest of the frame: at 50 frames a second, 4 ms of work leave 16 ms. After a
    // frame that took too long the rest is negative and there is no wait.
    std::this_thread::sleep_for(std::chrono::duration<double>(1.0 / loop.framesPerSecond - time));
  }
  report(fmt::format("of {} connections lost in {} seconds", count, seconds), count - manager.GetConnectionCount(), "");
  compare("a frame with them, on average", busy / frames * 1000, "the longest", longest * 1000, "ms");
}
const Bench connections{"connections", holdConnections};

}  // namespace
