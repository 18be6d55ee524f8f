// `co_await Wait::Seconds(2, this)`. If the entity (here `this`) dies, or the CancelSource that was given instead is
// cancelled, the wait ends early: it throws Cancelled when its phase runs next. With `.Quiet()` it returns false
// instead. A wait can also be kept: `Task<> t = Wait::…`.
#pragma once
#include <cassert>
#include <coroutine>
#include <exception>
#include <stdexcept>
#include <utility>

#include "engine/core/frame_loop.hpp"

namespace Wait {

// A wait for a phase. It is stored in the waiting routine, and the phase's queue points to it.
class [[nodiscard]] Turn {
 public:
  Turn(Phase phase, CancelToken token, bool (*due)(Turn&) = nullptr) : _phase(phase), _due(due), _token(token) {}

  Detail::Quietly<Turn> Quiet() const { return {*this}; }
  operator Task<>() const { return Detail::AsTask(*this); }
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> routine) { FrameLoop::Enqueue(_phase, routine, this); }
  void await_resume() const {
    if (_token.Cancelled()) throw Cancelled{};
  }

  bool Due() { return !_due || _token.Cancelled() || _due(*this); }  // called each time its phase runs

 private:
  Phase _phase;
  bool (*_due)(Turn&);
  CancelToken _token;
};

class [[nodiscard]] Pause : public Turn {
 public:
  Pause(double seconds, CancelToken token, Clock clock)
      : Turn(Phase::Update, token, [](Turn& turn) { return static_cast<Pause&>(turn).IsOver(); }),
        _clock(clock),
        _seconds(seconds) {
    if (!(seconds >= 0)) throw std::invalid_argument("a wait of negative length");
  }
  Detail::Quietly<Pause> Quiet() const { return {*this}; }
  operator Task<>() const { return Detail::AsTask(*this); }
  void await_suspend(std::coroutine_handle<> routine) {
    _end = Time::Now(_clock) + _seconds - 1e-9;
    Turn::await_suspend(routine);
  }

 private:
  bool IsOver() const { return Time::Now(_clock) >= _end; }
  Clock _clock;
  double _seconds, _end = 0;
};

template <class F> class [[nodiscard]] Condition : public Turn {
 public:
  Condition(CancelToken token, F ready)
      : Turn(Phase::Update, token, [](Turn& turn) { return static_cast<Condition&>(turn).Ask(); }),
        _ready(std::move(ready)) {}
  Detail::Quietly<Condition> Quiet() const { return {*this}; }
  operator Task<>() const { return Detail::AsTask(*this); }
  void await_resume() const {
    if (_error) std::rethrow_exception(_error);
    Turn::await_resume();
  }

 private:
  bool Ask() {
    try {
      return _ready();
    } catch (...) { _error = std::current_exception(); }
    return true;
  }
  F _ready;
  std::exception_ptr _error;
};

inline Turn To(Phase phase, CancelToken token = {}) { return {phase, token}; }
inline Turn NextFrame(CancelToken token = {}) { return {Phase::Update, token}; }
inline Turn FrameEnd(CancelToken token = {}) { return {Phase::FrameEnd, token}; }
inline Pause Seconds(double seconds, CancelToken token = {}, Clock clock = Clock::Scaled) {
  return {seconds, token, clock};
}
// Waits until `ready` returns true. `ready` is called once a frame, for the first time in the next Phase::Update. What
// it throws is thrown in the waiting routine.
template <class F> Condition<F> Until(CancelToken token, F ready) { return {token, std::move(ready)}; }

}  // namespace Wait
