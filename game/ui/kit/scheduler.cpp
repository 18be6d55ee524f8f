#include "game/ui/kit/scheduler.hpp"

#include <optional>
#include <vector>

#include "engine/core/start_up.hpp"
#include "engine/core/wait.hpp"

namespace {
struct Request {
  std::optional<SourceKey> Key;
  Callback<void()> Action;
  bool IsAbandoned() const { return !Action; }
};

std::vector<Request>& Pending() {
  static auto& all = *new std::vector<Request>;
  return all;
}
uint64_t gameNumber = 0;  // counts restarts of the game: requests from before a restart don't run

// Returns whether an equal request is pending already. A request whose owner was destroyed doesn't count.
bool IsPending(const Request& request) {
  return std::ranges::any_of(Pending(), [&](const Request& other) {
    return other.Key == request.Key && !other.IsAbandoned() && (request.Key || other.Action == request.Action);
  });
}

Task<> RunNextFrame(Request request) {
  const uint64_t askedIn = gameNumber;
  Pending().push_back(request);
  co_await Wait::NextFrame();
  if (askedIn != gameNumber) co_return;
  std::erase_if(Pending(), [&](const Request& other) {
    return other.IsAbandoned() || (other.Key == request.Key && other.Action == request.Action);
  });
  Guarded(request.Action.Owner(), request.Action);
}

void Ask(Request request) {
  if (!IsPending(request)) RunNextFrame(std::move(request)).Detach();
}
}  // namespace

START_UP(ResetStatics, [] {
  Pending().clear();
  ++gameNumber;
});

void Scheduler::Schedule(SourceKey key, Callback<void()> action) { Ask({key, std::move(action)}); }
void Scheduler::Schedule(Callback<void()> action) { Ask({std::nullopt, std::move(action)}); }
