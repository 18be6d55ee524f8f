/*
 * Opens the question window and keeps the answer for later: a yes stores the way of leaving, and
 * TakeConfirmed hands it out and clears it.
 */
#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"

#include "engine/core/start_up.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

static std::optional<DungeonLeaveWay> confirmed;
START_UP(ResetStatics, [] { confirmed.reset(); });

Task<bool> DungeonLeaveConfirmation::AskAsync(DungeonLeaveWay way) {
  auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::DungeonExitConfirmation);
  const bool yes = co_await question->WaitForResult();
  // Stored only after a yes, so a refusal is never taken for a way of leaving.
  if (yes) confirmed = way;
  co_return yes;
}

std::optional<DungeonLeaveWay> DungeonLeaveConfirmation::TakeConfirmed() {
  return std::exchange(confirmed, std::nullopt);
}
