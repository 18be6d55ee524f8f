#include "game/ui/windows/hud/hud_windows.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/launcher/dungeon_leave_confirmation.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/masteries/mastery_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

class Window_DungeonMap;
class Window_Masteries;

START_UP(BeforeFirstScene, [] { HeroHooks::WantsToTravel.Add([] { HudWindows::TeleportAsync().Detach(); }); });

bool HudWindows::MapUnlocked() {
  const Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  return progress.Quests.MainQuest.SurviveTheDepths.IsCompletedSuccessfully() ||
         progress.ActiveFountain.Fountain.HasValue();
}

bool HudWindows::MasteriesUnlocked() {
  return Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level() >= MasteryPoints::FirstLevel;
}

Task<> HudWindows::OpenMapAsync() {
  if (Facade::InDungeon())
    co_await WindowManager::OpenWindowAsync(WindowOf<Window_DungeonMap>);
  else
    co_await WindowManager::OpenWindowAsync(WindowOf<Window_Map>);
}

// Opens the overview while the hero may follow another tree. Otherwise opens the followed tree that was shown last.
Task<> HudWindows::OpenMasteriesAsync() {
  const auto followed = MasteryData::Followed();
  const bool mayFollowAnother = int(followed.size()) < MasteryPoints::OfHero().AvailableMasteriesCount;
  if (followed.empty() || mayFollowAnother)
    co_await WindowManager::OpenWindowAsync(WindowOf<Window_Masteries>);
  else
    co_await Window_Mastery::OpenTree(followed.front(), MasteryWindowMode::Upgrade);
}

Task<> HudWindows::TeleportAsync() {
  if (!Facade::Player->Health()->IsAlive()) co_return;  // a dead hero has to be revived first
  if (!Facade::InDungeon())
    co_await Window_Map::OpenForTravel();
  else if (co_await DungeonLeaveConfirmation::AskAsync(DungeonLeaveWay::Teleport))
    co_await Facade::DungeonMode->Exit(RunEndReason::LeftEarly);
}
