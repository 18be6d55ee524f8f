// Who called whom.
#pragma once
#include <cstdint>
#include <exception>
#include <string>

// Taking one is cheap (some microseconds). Finding the names takes long the first time, so that is left to who asks.
class StackTrace {
 public:
  StackTrace() = default;
  static StackTrace Here(int skip = 0);  // without so many of the innermost calls
  static StackTrace OfThrow(
      const std::exception& error);  // where it was thrown if that is known, else the same as Here

  std::string ToString() const;  // one call a line, the innermost first: "Hero::OnHit(int) game/hero.cpp:24"

 private:
  uintptr_t _calls[30]{};
};
