// The call stack, for error messages.
#pragma once
#include <cstdint>
#include <exception>
#include <string>

// Capturing one takes some microseconds. Looking up the names is slow the first time, so only ToString does it.
class StackTrace {
 public:
  StackTrace() = default;
  static StackTrace Here(int skip = 0);  // without this many of the innermost calls
  static StackTrace OfThrow(
      const std::exception& error);  // where it was thrown if that is known, otherwise the same as Here(1)

  std::string ToString() const;  // one call a line, the innermost first: "Hero::OnHit(int) game/hero.cpp:24"

 private:
  uintptr_t _calls[30]{};
};
