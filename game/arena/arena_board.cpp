/*
 * Opens the store's leaderboard screen with the game paused under the caller's name, and unpauses
 * when the screen's task ends, even by an exception.
 */
#include "game/arena/arena_board.hpp"

#include "game/core/pause_stack.hpp"
#include "game/platform/leaderboards_provider.hpp"
#include "game/services/facade_constants.hpp"

std::string_view ArenaBoard::Id() {
  using Ids = Facade::Constants::AndroidToIsaMaps;
  return Ids::MapLeaderboard(Ids::Leaderboards[0].Android);
}

Task<> ArenaBoard::Show(Name pauser) {
  PauseStack::Pause(pauser);
  Finally resume{[&] { PauseStack::TryUnpause(pauser); }};
  co_await Facade::LeaderBoardsProvider->ShowNativeUI(Id());
}
