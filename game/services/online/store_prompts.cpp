/*
 * Runs the store's dialogues for updates and reviews as tasks that log the store's exceptions. A
 * review takes two steps, which share _reviewInfo: the request stores a ticket there, and the
 * launch waits for it and uses it up.
 */
#include "game/services/online/store_prompts.hpp"

#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/platform/network_state.hpp"
#include "engine/platform/services/store.hpp"

Task<> GooglePlayInAppUpdateProvider::CheckForUpdatesAndRestart() {
  constexpr double LongestWait = 5;
  if (_network.Now() == Reachability::None) co_return;
  // The limit uses unscaled time, so that slowing or pausing the game's time doesn't lengthen the
  // wait.
  co_await AnsweredWithin(CheckForUpdateAndRestart(), LongestWait, Clock::Unscaled);
}

Task<> GooglePlayInAppUpdateProvider::CheckForUpdateAndRestart() {
  try {
    if (auto update = co_await _store->FindUpdate()) co_await _store->StartUpdate(*update);
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> IRateGameProvider::RequestAndStartRateGameFlow() {
  co_await RequestRateGameFlow();
  co_await StartRateGameFlowWhenReady();
}

Task<> GooglePlayIngameReviewRateGameProvider::RequestRateGameFlow() {
  // A ticket that hasn't been used yet is kept, so requesting early and then again costs nothing.
  if (_reviewInfo) co_return;
  try {
    auto review = co_await _store->RequestReview();
    // After an error _reviewInfo stays empty, and StartRateGameFlowWhenReady goes on waiting until
    // another request succeeds.
    if (review.Error.empty())
      _reviewInfo = review.Ticket;
    else
      Log::Info("Google Play ingame review error REQUESTING flow: {}", review.Error);
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> GooglePlayIngameReviewRateGameProvider::StartRateGameFlowWhenReady() {
  while (!_reviewInfo) co_await Wait::NextFrame(this);
  try {
    // The ticket is taken out before the launch, so it is spent even if the launch fails; the next
    // dialogue needs a new request.
    auto error = co_await _store->LaunchReview(*std::exchange(_reviewInfo, std::nullopt));
    if (!error.empty()) Log::Info("Google Play ingame review error LAUNCHING flow: {}", error);
  } catch (const std::exception& error) { Log::Exception(error); }
}
