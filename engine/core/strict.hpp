// What happens when code requests something that doesn't exist: a sound, a picture, an animation state, an event.
// A player's game warns and goes on with a stand-in. In tests, the content check and runs with --strict it is an error
// instead. Tests, the check and scenarios fail then.
#pragma once
#include "engine/core/log.hpp"

namespace Strict {
inline bool IsOn = false;

// `asker` is the object that wanted it, if that is known. In a log file, an error has the call stack, too.
template <class... A> void ReportMissing(const Entity* asker, fmt::format_string<A...> text, A&&... values) {
  const LogWriter& log = IsOn ? Log::Error : Log::Warning;
  log(asker, text, std::forward<A>(values)...);
}
}  // namespace Strict
