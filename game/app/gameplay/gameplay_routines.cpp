// What the gameplay scene does during play, once the hero is there.
#include "engine/core/log.hpp"
#include "engine/core/spare_memory.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/app/gameplay/hero_animation_loader.hpp"
#include "game/app/gameplay/save_fixes.hpp"
#include "game/app/loading/preload_groups.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/inventory/item_source_analytics.hpp"
#include "game/items/usable/chargeable_tool_recharger.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/loading/loading_screen_tooltips.hpp"

class Window_Donate;
class Window_Equipment;
class Window_Inventory;
class Window_ItemDetails;
class Window_Map;

// Awaits a stage and logs its error, so that the routine goes on however the stage ends.
static Task<> Logged(Task<> stage, Ref<Gameplay> scene) {
  try {
    co_await stage.Quiet();
  } catch (const std::exception& error) {
    if (scene) Log::Exception(error, scene.Get());
  }
}

// A window also closes when its scene is destroyed. Then the hero is gone, and the next window must not open.
static Task<> OpenInTurn(std::vector<Callback<Task<>()>> windows) {
  for (auto& open : windows)
    if (open && Facade::Player) co_await open();
}

// These windows are destroyed with their scene, so each gameplay scene creates its own.
static Task<> PrewarmWindows() {
  constexpr bool KeptAcrossScenes = false;
  co_await WindowManager::PrewarmSingletonWindowAsync(WindowOf<Window_Donate>, KeptAcrossScenes);
  co_await WindowManager::PrewarmSingletonWindowAsync(WindowOf<Window_ItemDetails>, KeptAcrossScenes);
}

void Gameplay::StartRoutines(Ptr<WorldStreamer::SceneHandler> spawnScenes) {
  ShowAutoOpenedWindows(spawnScenes).Detach();
  SaveFixes::MigrateSaves().Detach();
  ChargeableToolRecharger::CreateAll(*Object().InScene());
  TellWhenVisible().Detach();
  WaitingLoot::LayOutNear(Facade::Player).Detach();
  HeroSpawned.RaiseGuarded(*this);
  ItemSourceAnalytics::SendDailySnapshot();
  PreloadAddressedAssetsAsync().Detach();
}

Task<> Gameplay::ShowAutoOpenedWindows(Ptr<WorldStreamer::SceneHandler> spawnScenes) {
  constexpr double UntilTriggersHold = 5;  // by then streaming triggers hold the scenes that the hero needs
  co_await Logged(SaveFixes::TryReceiveSealForEachFiveStarItem(), this);
  co_await Logged(OpenInTurn(AutoOpenedWindows), this);
  co_await Wait::Seconds(UntilTriggersHold, this);
  if (spawnScenes) spawnScenes->Dispose();
}

Task<> Gameplay::WaitUntilGameIsVisible() {
  co_await Wait::Until(this,
                       [] { return Facade::LoadingScreen->IsFullHided() && !Facade::LoadingScreen->IsInProcess(); });
  co_await Wait::Seconds(2, this, Clock::Real);
}

Task<> Gameplay::TellWhenVisible() {
  co_await WaitUntilGameIsVisible();
  GameVisible.RaiseGuarded(*this);
}

Task<> Gameplay::PreloadAddressedAssetsAsync() {
  if (!std::exchange(_addressablesPreloading, true)) {
    const CompletionSource<> session = *_sessionStartLoads;
    co_await Logged(PreloadOncePerRun(), this);
    session.TrySet();
  }
  co_await Logged(PreloadHudWindows(), this);
  co_await Logged(PrewarmWindows(), this);
  SpareMemory::Prepare();
  _ownStartLoads.TrySet();
}

Task<> Gameplay::PreloadOncePerRun() {
  co_await Wait::Seconds(0.25);
  co_await PreloadGroup("preloader-beginner-equipment");
  co_await PreloadGroup("preloader-beginner-enemy");
  if (const auto lazy = HeroAnimationLoader::LazyController()) {
    co_await lazy->LoadLabelAsync(HeroAnimationPreload::Interactions);
    co_await lazy->LoadLabelAsync(HeroAnimationPreload::BasicMovement);
  }
  co_await PreloadGroup("preloader-beginner-boss");
  LoadingScreenTooltips::AllowTooltips = true;

  co_await PreloadHudWindows();
  co_await PrewarmWindows();
  co_await WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_Map>);
  co_await WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_Equipment>);
  co_await WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_Inventory>);
  co_await AddressedAssetsPreloader::DownloadDependenciesAsync("local-scenes");
  co_await AddressedAssetsPreloader::DownloadDependenciesAsync("npc-talk-preload");
}

Task<> Gameplay::PreloadHudWindows() {
  const Ref<IHud> hud = co_await _uiHud;
  if (!Alive()) throw Cancelled{};
  if (hud) co_await hud->PreloadWindowsForButtons();
}
