/*
 * Measures what the engine's nodes, components and references cost beside plain C++. For frames it
 * fills a scene with 10,000 nodes of one component each and runs the main loop, against a loop of
 * virtual calls. Making and ending nodes stands beside make_unique, and reading a Ref beside a
 * plain pointer and a weak_ptr.
 */
#include <functional>
#include <memory>
#include <vector>

#include "bench/bench.h"
#include "engine/loop/main_loop.h"
#include "engine/scenes/scenes.h"

using namespace engine;

namespace {

struct Idle : Component {};
struct Stepping : Component {
  void onFrame() override { ++frames; }
  int frames = 0;
};
struct PlainObject {  // what a node's behaviour would be without an engine: an owned object with one virtual call
  virtual ~PlainObject() = default;
  virtual void onFrame() { ++frames; }
  int frames = 0;
};

constexpr int nodes = 10'000;

template <class T>
double frameWith() {
  Services services;
  for (int i = 0; i < nodes; ++i) the<Scenes>().make().add<T>();
  auto& loop = the<MainLoop>();
  // One frame beforehand keeps whatever the first frame does for new components out of the
  // measured hundred.
  loop.frame();
  return nanoseconds(100, [&] {
    for (int i = 0; i < 100; ++i) loop.frame();
  });
}

double loopOverPeers() {
  std::vector<std::unique_ptr<PlainObject>> peers(nodes);
  for (auto& peer : peers) peer = std::make_unique<PlainObject>();
  return nanoseconds(100, [&] {
    // One pass over the peers stands for one frame, so both sides give the time of 10,000 calls.
    for (int i = 0; i < 100; ++i) {
      for (auto& peer : peers) peer->onFrame();
    }
  });
}

const Bench scenes{"scenes", [] {
                     report("a frame with 10,000 idle components", frameWith<Idle>() / 1000, "µs");
                     compare("a frame with 10,000 stepping components", frameWith<Stepping>() / 1000,
                             "bare virtual calls", loopOverPeers() / 1000, "µs");

                     constexpr int count = 100'000;
                     Services services;
                     double ours = nanoseconds(count, [&] {
                       for (int i = 0; i < count; ++i) the<Scenes>().make().add<Stepping>();
                       // The nodes end within the measured work, since the figure covers both
                       // halves and the next of the five rounds would otherwise start with 100,000
                       // nodes more.
                       the<Scenes>().leaveScene();
                       the<Scenes>().endFrame();
                     });
                     double peer = nanoseconds(count, [&] {
                       // The vector goes out of scope inside the work, so freeing the objects
                       // counts here too.
                       std::vector<std::unique_ptr<PlainObject>> peers;
                       for (int i = 0; i < count; ++i) peers.push_back(std::make_unique<PlainObject>());
                     });
                     compare("making and ending a node with a component", ours, "make_unique", peer);
                   }};

const Bench refs{"refs", [] {
                   constexpr int count = 1'000'000;
                   struct Hero : Object {
                     int life = 1;
                   } hero;
                   Ref<Hero> ref = &hero;
                   Hero* plain = &hero;
                   auto shared = std::make_shared<int>(1);
                   std::weak_ptr<int> weak = shared;
                   int sum = 0;
                   auto reading = [&](auto&& read) {
                     return nanoseconds(count, [&] {
                       for (int i = 0; i < count; ++i) {
                         sum += read();
                         // The compiler must assume that plain and memory have changed, so it
                         // can't read life once and multiply.
                         asm volatile("" : "+r"(plain) : : "memory");  // each read is a new one
                       }
                     });
                   };
                   double ours = reading([&] { return ref ? ref->life : 0; });
                   compare("reading a Ref", ours, "plain pointer", reading([&] { return plain->life; }));
                   compare("reading a Ref", ours, "weak_ptr::lock", reading([&] {
                             auto locked = weak.lock();
                             return locked ? *locked : 0;
                           }));
                   // The sum reaches 3 * 5 * 1,000,000 = 15,000,000, well within an int.
                   keep(sum);
                 }};

}  // namespace
