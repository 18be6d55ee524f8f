// What the game tells its developers: on standard error, in a file, and to LogListeners.
#pragma once
#include <fmt/core.h>

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/guarded.hpp"
#include "engine/core/stack_trace.hpp"

enum class LogKind : uint8_t { Error, Assert, Warning, Log, Exception };
enum class LogLevel : uint8_t { Nothing, Errors, Warnings, Everything };
constexpr LogLevel LevelOf(LogKind kind) {
  return kind == LogKind::Log ? LogLevel::Everything : kind == LogKind::Warning ? LogLevel::Warnings : LogLevel::Errors;
}

struct LogMessage {
  LogKind Kind;
  std::string_view Text;  // valid during the call
  const Entity* Object;   // the object that it concerns, or null; always null on threads other than the main one
  StackTrace Stack;       // of errors, and of exceptions where they were thrown

  std::string ToString() const;  // "Start/Hero: no living Weapon"
};

// Receives every message while it exists, on the thread that logs it, one at a time. What a listener logs itself
// reaches no listener.
class LogListener {
 public:
  explicit LogListener(std::function<void(const LogMessage&)> hear);
  LogListener(const LogListener&) = delete;
  ~LogListener();
};

struct LogWriter {
  LogKind Kind;

  template <class... A> void operator()(fmt::format_string<A...> text, A&&... values) const {
    if (IsHeard()) Write(nullptr, text, fmt::make_format_args(values...));
  }
  template <class... A> void operator()(const Entity* about, fmt::format_string<A...> text, A&&... values) const {
    if (IsHeard()) Write(about, text, fmt::make_format_args(values...));
  }

 private:
  bool IsHeard() const;
  void Write(const Entity* about, fmt::string_view text, fmt::format_args values) const;
};

// From any thread: `Log::Warning("[TimeSync] no answer within {} s", limit)`. On the main thread also with the object
// that it concerns: `Log::Error(this, "…")`.
namespace Log {
inline constexpr LogWriter Info{LogKind::Log}, Warning{LogKind::Warning}, Error{LogKind::Error};
// Also, from guarded.hpp: void Exception(const std::exception& error, const Entity* about = nullptr);

void SetLevel(LogLevel printed);       // to standard error, by default everything; stacks only of exceptions
void ToFile(const std::string& path);  // everything, into a new file, with stacks of errors. Throws std::system_error
}  // namespace Log
