// Steps that may fail, and clean-up that runs however a scope ends.
#pragma once
#include <exception>

#include "engine/core/ref.hpp"

// Thrown by a wait that was cancelled. It isn't a std::exception, so `catch (const std::exception&)` lets it through.
struct Cancelled {};

namespace Log {
void Exception(const std::exception& error, const Entity* about = nullptr);
}

// Runs `f`, logs what it throws, and returns whether it succeeded. Cancelled isn't logged, and neither is DeadObject if
// `user` is dead itself.
template <class F> bool Guarded(Ref<const Entity> user, F&& f) {
  auto log = [&](const std::exception& error) {
    Log::Exception(error, user.Get());
    return false;
  };
  try {
    f();
    return true;
  } catch (const Cancelled&) { return false; } catch (const DeadObject& e) {
    return user.Id() && !user ? false : log(e);
  } catch (const std::exception& e) { return log(e); } catch (...) {
    return log(std::runtime_error("unknown exception"));
  }
}
template <class F> bool Guarded(F&& f) { return Guarded(nullptr, f); }

// Runs clean-up when a scope ends, however it ends. It never throws, even if the clean-up uses a dead object.
template <class F> struct [[nodiscard]] Finally {
  F Do;
  ~Finally() {
    Guarded([&] {
      try {
        Do();
      } catch (const DeadObject&) {}
    });
  }
};
template <class F> Finally(F) -> Finally<F>;
