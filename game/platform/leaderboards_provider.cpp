/*
 * Forwards calls to the scores client; only showing the boards checks the sign-in here.
 */
#include "game/platform/leaderboards_provider.hpp"

#include "engine/platform/services/game_services.hpp"
#include "game/platform/store_screen.hpp"

static Task<> Shown() { co_return; }

Task<> GooglePlayLeaderBoardsProvider::ShowNativeUI(std::string_view leaderBoardId) {
  // This method isn't a coroutine, so the exception reaches the caller directly and not through
  // the task.
  if (!_signIn->IsSignedIn()) throw std::logic_error("Sign in to google services first");
  _scores->Show(leaderBoardId);
  TellIfStoreHasNoScreen();
  // The returned task doesn't wait for the boards to close.
  return Shown();
}

Task<bool> GooglePlayLeaderBoardsProvider::ReportScore(std::string leaderBoardId, int64_t score) {
  return _scores->Report(std::move(leaderBoardId), score);
}

Task<int64_t> GooglePlayLeaderBoardsProvider::LoadPlayerScore(std::string leaderBoardId) {
  co_return (co_await _scores->LoadOwn(std::move(leaderBoardId))).value_or(0);
}
