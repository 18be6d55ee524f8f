/*
 * Passes each message to standard error, the file and the listeners in turn, all inside Tell and
 * under one lock, so that messages from several threads don't mix. The level limits standard error
 * alone. `readers` counts the listeners and an open file, which lets callers skip the formatting
 * and the stack of a message that nobody would receive.
 */
#include "engine/core/log.hpp"

#include <atomic>
#include <cassert>
#include <cerrno>
#include <cstdio>
#include <mutex>
#include <system_error>

#include "engine/core/table.hpp"

namespace {
struct Outputs {
  // Recursive, because a listener that logs enters Tell again on the same thread while the lock is
  // held.
  std::recursive_mutex Lock;
  Table<const LogListener*, std::function<void(const LogMessage&)>> Listeners;
  std::FILE* File = nullptr;
};
Outputs& All() {
  // Never destroyed, so that destructors of static objects can still log while the program ends.
  static auto& all = *new Outputs;
  return all;
}
std::atomic<LogLevel> printed = LogLevel::Everything;
std::atomic<int> readers = 0;  // listeners and the file

bool IsPrinted(LogKind kind) { return LevelOf(kind) <= printed; }
bool IsHeard(LogKind kind) { return readers > 0 || IsPrinted(kind); }

void Tell(const LogMessage& message) {
  static thread_local bool listening = false;
  std::lock_guard guard(All().Lock);
  // Indexed by LogLevel, so the order must match that enum.
  static constexpr const char* kinds[] = {"", "error: ", "warning: ", ""};
  std::string line = kinds[size_t(LevelOf(message.Kind))] + message.ToString() + "\n";
  if (IsPrinted(message.Kind)) {
    std::fputs(line.c_str(), stderr);
    if (message.Kind == LogKind::Exception) std::fputs(message.Stack.ToString().c_str(), stderr);
  }
  if (All().File) {
    std::fputs((line + message.Stack.ToString()).c_str(), All().File);
    std::fflush(All().File);
  }
  // A message logged by a listener has been printed and filed by now, but stops here, which
  // prevents endless recursion. The flag stays set for the outer call, which clears it.
  if (std::exchange(listening, true)) return;
  for (auto& [listener, hear] : All().Listeners) Guarded([&] { hear(message); });
  listening = false;
}
}  // namespace

std::string LogMessage::ToString() const {
  std::string name = Object ? Object->LogName() : "";
  return (name.empty() ? "" : name + ": ").append(Text);
}

LogListener::LogListener(std::function<void(const LogMessage&)> hear) {
  std::lock_guard guard(All().Lock);
  All().Listeners[this] = std::move(hear);
  ++readers;
}
LogListener::~LogListener() {
  std::lock_guard guard(All().Lock);
  All().Listeners.Remove(this);
  --readers;
}

bool LogWriter::IsHeard() const { return ::IsHeard(Kind); }

void LogWriter::Write(const Entity* about, fmt::string_view text, fmt::format_args values) const {
  assert(!about || OnMainThread());
  fmt::memory_buffer filled;
  fmt::vformat_to(fmt::appender(filled), text, values);
  // Standard error shows no stacks of errors, so one is taken only if a listener or the file may
  // use it.
  bool wantsStack = Kind == LogKind::Error && readers > 0;
  Tell({Kind,
        {filled.data(), filled.size()},
        about ? &about->Whole() : nullptr,
        wantsStack ? StackTrace::Here() : StackTrace()});
}

void Log::Exception(const std::exception& error, const Entity* about) {
  assert(!about || OnMainThread());
  if (!IsHeard(LogKind::Exception)) return;
  Tell({LogKind::Exception, error.what(), about ? &about->Whole() : nullptr, StackTrace::OfThrow(error)});
}

void Log::SetLevel(LogLevel level) { printed = level; }

void Log::ToFile(const std::string& path) {
  std::FILE* file = std::fopen(path.c_str(), "w");
  if (!file) throw std::system_error(errno, std::generic_category(), path);
  std::lock_guard guard(All().Lock);
  // A file that replaces another was counted already.
  if (std::FILE* before = std::exchange(All().File, file))
    std::fclose(before);
  else
    ++readers;
}
