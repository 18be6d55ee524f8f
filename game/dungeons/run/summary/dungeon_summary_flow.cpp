/*
 * Shows the summary window, either at the end of a stage or once the player is back from the
 * dungeon. Both ways lead through ShowAsync, which waits for other windows, protects the hero and
 * returns the player's answer. The second way starts with the ReturnedFromDungeon event, whose
 * handler takes the pending result and detaches the task, so nothing waits for it. Both ways log
 * exceptions instead of passing them on.
 */
#include "game/dungeons/run/summary/dungeon_summary_flow.hpp"

#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/dungeons/summary/window_dungeon_summary.hpp"

using Mode = Window_DungeonSummary::Mode;

namespace {
// The wait is cancelled if the player leaves for the menu meanwhile.
Task<> WaitForOtherWindowsAsync() {
  constexpr double Pause = 0.5;
  const Ref<Gameplay> visit = Facade::Gameplay;
  co_await Wait::Seconds(Pause, visit, Clock::Real);
  // Counted from the end of the pause, so the whole wait takes about half a second more than the
  // timeout at most. If another window is still open then, the summary is shown anyway.
  const double deadline = Time::Now(Clock::Real) + DungeonSummaryFlow::OtherWindowsTimeoutSeconds;
  co_await Wait::Until(
      visit, [deadline] { return !WindowManager::ActiveWindows.Topmost() || Time::Now(Clock::Real) > deadline; });
}

Task<bool> ShowAsync(Ptr<const DungeonRunSummary> summary, Mode mode, bool canContinue) {
  co_await WaitForOtherWindowsAsync();
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_DungeonSummary>);
  window->Initialize(summary, mode, canContinue);
  const Ref<Player> hero = Facade::Player;  // invulnerable meanwhile, since the game goes on behind the window
  if (hero) hero->Invulnerability.Activate(window);
  // Ends the protection however the coroutine is left, also if opening the window or waiting for
  // the answer throws.
  const Finally defend{[&] {
    if (hero) hero->Invulnerability.TryDeactivate(window);
  }};
  window->Open();
  co_return co_await window->WaitForResult();
}

Mode ModeAfterReturn(const DungeonRunSummary& summary, RunEndReason reason) {
  // For an endless run the reason makes no difference.
  if (summary.IsEndless) return Mode::EndlessEnded;
  return reason == RunEndReason::Failed ? Mode::Failed : Mode::Floor;
}

void TellOfLastRun() {
  if (const auto reason = DungeonReturn::TakePendingResult())
    DungeonSummaryFlow::ShowAfterReturnAsync(*reason).Detach();
}
START_UP(BeforeFirstScene, [] { Facade::StoryMode->ReturnedFromDungeon.Add(&TellOfLastRun); });
}  // namespace

Task<bool> DungeonSummaryFlow::ShowStageAsync(bool canContinue) {
  const auto summary = DungeonRunSummary::Last;
  // Without a completed run to show, the caller's own value is returned, just as after an error.
  if (!summary || summary->Reason != RunEndReason::Completed) co_return canContinue;
  // The hero is also invulnerable before and after the window: he leaves the stage whatever the player answers.
  if (Facade::Player) Facade::Player->Invulnerability.Activate("dungeon-summary");
  try {
    co_return co_await ShowAsync(summary, summary->IsEndless ? Mode::EndlessStage : Mode::Stage, canContinue);
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return canContinue;
}

Task<> DungeonSummaryFlow::ShowAfterReturnAsync(RunEndReason reason) {
  const auto summary = DungeonRunSummary::Last;
  if (!summary || !summary->Stage || reason == RunEndReason::Abandoned) co_return;
  try {
    co_await ShowAsync(summary, ModeAfterReturn(*summary, reason), false);
  } catch (const std::exception& error) { Log::Exception(error); }
}
