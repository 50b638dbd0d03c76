#pragma once
#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

#include "engine/objects/object.h"

namespace engine {

// Work that goes on over several frames: a coroutine that awaits seconds(3), nextFrame(), until(…) or another routine.
// Its first stretch runs inside the call that makes it; `Component::run` sees to the rest.
//
//   Routine Logo::show(std::string name) {  // parameters by value: they live as long as the routine
//     co_await seconds(3);
//     …
//   }
class [[nodiscard]] Routine {
 public:
  struct Wait {
    std::function<bool()> ready;  // asked once a frame, first in the next one; without it the routine goes on then
    bool await_ready() const { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
      handle.promise().ready = std::move(ready);
    }
    void await_resume() const {}
  };
  struct promise_type {
    std::function<bool()> ready;
    std::exception_ptr failure;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
  };

  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  ~Routine() {
    if (handle_) handle_.destroy();  // never from inside the routine
  }

  bool done() const { return handle_.done(); }
  void step();           // one frame
  void rethrow() const;  // what the routine threw, if it did

  // One routine awaits another, and fails with it.
  bool await_ready() const { return done(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> outer) {
    outer.promise().ready = [this] {
      step();
      return done();
    };
  }
  void await_resume() const { rethrow(); }

 private:
  std::coroutine_handle<promise_type> handle_;
};

Routine::Wait nextFrame();
Routine::Wait seconds(double gameSeconds);  // 0 or less: until the next frame
Routine::Wait realSeconds(double seconds);  // also while the game's time stands still
Routine::Wait until(std::function<bool()> condition);

// A routine that a component runs. Ending it stops it where it waits; a Ref to it reads empty once it is over.
class RunningRoutine : public Object {
 public:
  explicit RunningRoutine(Routine routine) : routine_(std::move(routine)) {}
  void step();  // throws what the routine throws

 private:
  Routine routine_;
};

}  // namespace engine
