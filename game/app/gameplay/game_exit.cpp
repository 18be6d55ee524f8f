#include "game/app/gameplay/game_exit.hpp"

#include "engine/core/application.hpp"
#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

static Task<bool> Ask(TWindowHandler<Window_YesNoDialogue> handler) {
  auto question = co_await WindowManager::OpenWindowAsync(handler);
  co_return co_await question->WaitForResult();
}

// The game stays until the loading screen covers it. Otherwise the menu would be seen before the loading screen.
static Task<> LeaveOnceCovered() {
  if (Facade::Player) Facade::Player->Invulnerability.Activate("leaving");
  co_await Wait::Until({}, [] { return Facade::LoadingScreen->IsFullFaded(); });
  co_await WorldStreamer::LeaveFor("Menu");
}

bool GameExit::InDungeon() { return Facade::InDungeon(); }

LocString GameExit::Label() {
  return InDungeon() ? LocString("Master", "Leave Dungeon") : LocString("Master", "Exit To Menu");
}

Task<> GameExit::ExitToMenuOrLeaveDungeonAsync(DungeonLeaveWay way, Ref<WindowBase> closeFirst) {
  if (InDungeon()) {
    if (!co_await DungeonLeaveConfirmation::AskAsync(way)) co_return;
    if (closeFirst) closeFirst->Close();
    co_await Facade::DungeonMode->Exit(RunEndReason::LeftEarly);
  } else if (co_await Ask(WindowHandlers::ExitToMenuConfirmation)) {
    Facade::LoadingScreen->Observe(LeaveOnceCovered(), std::string(ExitToMenuLoadingName));
  }
}

void GameExit::ExitToMenuAtOnce() {
  if (Facade::LoadingScreen && Facade::LoadingScreen->IsObserving(ExitToMenuLoadingName)) return;
  WindowManager::CloseAllWindows();
  const Task<> menu = WorldStreamer::LeaveFor("Menu");
  if (Facade::LoadingScreen) Facade::LoadingScreen->Observe(menu, std::string(ExitToMenuLoadingName));
}

static Task<> TellOfFailureInMenu() {
  co_await Wait::Until({}, [] { return Scenes::Find("Menu") && Facade::LoadingScreen->IsFullHided(); });
  co_await WindowManager::OpenOrBringToFrontWindowAsync(WindowHandlers::PlayFailed);
}

Task<> GameExit::OrToMenu(Task<> loading) {
  try {
    co_await loading;
    co_return;
  } catch (const ContentPackMissingException& error) {  // the player has already been asked to download it
    Log::Exception(error);
  } catch (const std::exception& error) {
    Log::Exception(error);
    TellOfFailureInMenu().Detach();
  }
  ExitToMenuAtOnce();
}

Task<> GameExit::QuitAsync() {
  const auto& question =
      InDungeon() ? WindowHandlers::ExitFromGameInDungeonConfirmation : WindowHandlers::ExitFromGameConfirmation;
  if (co_await Ask(question)) Application::Quits = true;
}
