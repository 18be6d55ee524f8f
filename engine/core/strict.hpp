// What happens when something is asked for that nobody has made: a sound, a picture, an animation state, an event.
// A player's game warns and goes on with a stand-in. Tests, the content check and runs with --strict log an error
// instead, which makes them fail.
#pragma once
#include "engine/core/log.hpp"

namespace Strict {
inline bool IsOn = false;

// `asker` is the object that wanted it, if that is known. An error also carries the calls that led to it.
template <class... A> void ReportMissing(const Entity* asker, fmt::format_string<A...> text, A&&... values) {
  const LogWriter& log = IsOn ? Log::Error : Log::Warning;
  log(asker, text, std::forward<A>(values)...);
}
}  // namespace Strict
