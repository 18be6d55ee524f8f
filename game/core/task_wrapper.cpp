/*
 * Remembers the kinds of work that were asked about, until the start-up reset makes them count as
 * new again.
 */
#include "game/core/task_wrapper.hpp"

#include <unordered_set>

#include "engine/core/start_up.hpp"

namespace {
std::unordered_set<Name> kindsRunOnMainThread;
START_UP(ResetStatics, [] { kindsRunOnMainThread.clear(); });
}  // namespace

bool TaskWrapper::IsFirstOfKind(Name kind) { return kindsRunOnMainThread.insert(kind).second; }
