/*
 * Records call stacks as bare addresses and turns them into names and lines only when a text is
 * wanted. A throw that reaches the wrapper leaves its object, type and stack in a thread-local
 * record, unless it is Cancelled. OfThrow takes that record out when it is asked about an
 * exception on the same thread.
 */
#include "engine/core/stack_trace.hpp"

#include <cxxabi.h>
#include <fmt/format.h>

#include <cstdlib>
#include <memory>
#include <mutex>
#include <typeinfo>

#include "engine/core/guarded.hpp"

extern "C" {  // of libbacktrace, which GCC installs; Clang finds the library, but not its header
struct backtrace_state;
using ErrorCall = void (*)(void* data, const char* text, int code);
backtrace_state* backtrace_create_state(const char* program, int threads, ErrorCall failed, void* data);
int backtrace_simple(backtrace_state*, int skip, int (*call)(void*, uintptr_t), ErrorCall failed, void* data);
int backtrace_pcinfo(backtrace_state*, uintptr_t place, int (*line)(void*, uintptr_t, const char*, int, const char*),
                     ErrorCall failed, void* data);
int backtrace_syminfo(backtrace_state*, uintptr_t place,
                      void (*symbol)(void*, uintptr_t, const char*, uintptr_t, uintptr_t), ErrorCall failed,
                      void* data);

// The linker redirects every throw of our own code to __wrap___cxa_throw (--wrap).
[[noreturn]] void __real___cxa_throw(void* object, std::type_info* type, void (*destroy)(void*));
[[noreturn]] void __wrap___cxa_throw(void* object, std::type_info* type, void (*destroy)(void*));
}

namespace {
void Ignore(void*, const char*, int) {}
backtrace_state* State() {
  // `true` lets several threads use the state at once. libbacktrace has no call that frees it.
  static auto* state = backtrace_create_state(nullptr, true, &Ignore, nullptr);
  return state;
}

struct Throw {
  const void* Object = nullptr;
  const std::type_info* Type = nullptr;
  StackTrace Stack;
};
thread_local Throw lastThrow;

std::string Readable(const char* symbol) {
  int status = 0;
  std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(symbol, nullptr, nullptr, &status), &std::free);
  // The result is null for a name that isn't mangled, such as main.
  return text ? text.get() : symbol;
}
}  // namespace

void __wrap___cxa_throw(void* object, std::type_info* type, void (*destroy)(void*)) {
  // Must come first, as the real throw doesn't return. Here(1) leaves out this wrapper, so the
  // stack begins at the code that throws.
  if (*type != typeid(Cancelled)) lastThrow = {object, type, StackTrace::Here(1)};
  __real___cxa_throw(object, type, destroy);
}

// Neither of these two is inlined, since they count their own calls among those to skip.
[[gnu::noinline]] StackTrace StackTrace::Here(int skip) {
  struct Filling {
    StackTrace Stack;
    size_t Count = 0;
  } filling;
  auto add = [](void* data, uintptr_t place) {
    auto& into = *static_cast<Filling*>(data);
    into.Stack._calls[into.Count++] = place;
    // Nonzero ends the walk, so a deeper stack is cut after 30 calls.
    return int(into.Count == std::size(into.Stack._calls));
  };
  backtrace_simple(State(), skip + 1, add, &Ignore, &filling);
  return filling.Stack;
}

[[gnu::noinline]] StackTrace StackTrace::OfThrow(const std::exception& error) {
  // Taking the record out means that it answers only once.
  Throw last = std::exchange(lastThrow, {});
  // The cast gives the start of the whole object, which is the address the throw got, even if
  // std::exception is a base further in. An empty record fails here, before its null Type is
  // dereferenced.
  bool same = last.Object == dynamic_cast<const void*>(&error) && *last.Type == typeid(error);
  return same ? last.Stack : Here(2);
}

std::string StackTrace::ToString() const {
  std::string text;
  for (uintptr_t place : _calls) {
    if (!place) break;
    auto addName = [](void* into, uintptr_t, const char* symbol, uintptr_t, uintptr_t) {
      if (symbol) *static_cast<std::string*>(into) += Readable(symbol);
    };
    auto addLine = [](void* into, uintptr_t, const char* file, int line, const char*) {  // even for inlined calls
      if (!file) return 0;
      std::string_view path = file;
      // For example, /src/./game/hero.cpp becomes game/hero.cpp.
      if (size_t root = path.rfind("./"); root != path.npos) path.remove_prefix(root + 2);  // drops the build's path
      *static_cast<std::string*>(into) += fmt::format(" {}:{}", path, line);
      return 0;
    };
    backtrace_syminfo(State(), place, addName, &Ignore, &text);
    backtrace_pcinfo(State(), place, addLine, &Ignore, &text);
    text += "\n";
  }
  return text;
}
