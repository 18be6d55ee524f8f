// Steps that may fail, and clean-up that runs however a scope ends.
#pragma once
#include <exception>

#include "engine/core/ref.hpp"

// Ends a wait that nobody needs any more. No std::exception, so that "log it and go on" lets it pass.
struct Cancelled {};

namespace Log {
void Exception(const std::exception& error, const Entity* about = nullptr);
}

// Runs one of several steps: what goes wrong in it is logged and the next may follow. Only cancellation and a
// dead object met by a dead user are silent. Says whether the step went well.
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

// Clean-up at the end of a scope, however that ends. It never throws; what it looks for may be dead already.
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
