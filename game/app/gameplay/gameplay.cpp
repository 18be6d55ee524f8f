#include "game/app/gameplay/gameplay.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/app/gameplay/save_fixes.hpp"
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/app/loading/preload_groups.hpp"
#include "game/core/pause_stack.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/resource_loading_access.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/world/props/dead_player_coins_interactable.hpp"
#include "game/world/travel/mini_teleport_interactable.hpp"
#include "game/world/travel/revive_fountain_point.hpp"

REGISTER_TYPE(Gameplay);
START_UP(ResetStatics, &Gameplay::ClearStatic);
START_UP(BeforeFirstScene, [] {
  Gameplay::VisitBegins.Add(&CacheUtils::ClearAllItemViews);
  Gameplay::Reloading.Add(&CacheUtils::ClearAllItemViews);
  Gameplay::Created.Add([](Gameplay&) { CacheUtils::ClearAllItemViews(); });
});

namespace {
std::optional<CompletionSource<>> respawnInFlight;
Task<> startLoads;  // of the present scene

Progress& HeroProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }
}  // namespace

void Gameplay::ClearStatic() {
  SpawnsThisSession = 0;
  GameplayStartedThisSession = RespawnedAfterDeath = _addressablesPreloading = false;
  respawnInFlight.reset();
  startLoads = {};
  _sessionStartLoads.emplace(nullptr);
  VisitBegins.Clear();
  Reloading.Clear();
  Created.Clear();
  HeroSpawned.Clear();
  GameVisible.Clear();
  AutoOpenedWindows.clear();
}

Task<> Gameplay::StartLoadsDone() {
  const Task<> session = _sessionStartLoads->Task();
  if (!startLoads) co_await session;  // called before the first gameplay scene
  co_await startLoads;
  co_await session;
}

void Gameplay::OnCreated() {
  _isRespawn = respawnInFlight.has_value();
  startLoads = _ownStartLoads.Task();
  Facade::Gameplay = this;
  PauseStack::Pause(this);
  HeroProgress().DailyObjectStates.ResetIfExpired(Facade::DateTimeProvider->Now());
  Facade::StoryMode->DefaultFountain = _defaultFountain;
  Created.RaiseGuarded(*this);
}

void Gameplay::OnFirstFrame() {
  Facade::LoadingScreen->Observe(GameExit::OrToMenu(OrCancelled(SpawnPlayer(), this)), "loading");
  RaiseCurtainOnceCovered().Detach();
}

// After a death or a rest the loading screen only begins to fade in now. Without the curtain, the sky and whatever is
// loaded first, such as the sea, would flash behind it.
Task<> Gameplay::RaiseCurtainOnceCovered() {
  co_await Wait::Until(this,
                       [] { return Facade::LoadingScreen->IsFullFaded() || !Facade::LoadingScreen->IsInProcess(); });
  if (_curtain) _curtain->SetActive(false);
}

void Gameplay::OnDestroyed() {
  _ownStartLoads.TryCancel();
  PauseStack::TryUnpause(this);  // otherwise the menu would stay paused after a failed spawn
}

Task<> Gameplay::SpawnPlayer() {
  ++SpawnsThisSession;
  const Task<> movement = PreloadGroup("basic-movement");
  PauseStack::Pause(this);
  SaveFixes::MigrateWaitingLoot();
  SaveFixes::MigrateItemsDropInitializers();

  const auto spawnScenes = co_await Facade::GameMode->SpawnPlayer(_player, this);
  if (!Alive()) co_return;
  if (!Facade::Player) throw std::logic_error("nobody has brought the hero into the scene");  // a wait was cancelled
  _uiHud = SpawnGui();
  PauseStack::ForceRestoreAndUnpause();

  if (!co_await Wait::Seconds(0.5, this, Clock::Real).Quiet()) co_return;
  co_await movement;
  if (!Alive()) co_return;

  GameplayStartedThisSession = true;
  Facade::QuestsManager->UpdateQuest(HeroProgress().Quests.MainQuest.AwakenInTheShadows, Quest::States::Active);
  StartRoutines(spawnScenes);
  Facade::ResourceLoadingAccessProvider->TrySetCanLoad(true);
}

Task<Ref<IHud>> Gameplay::SpawnGui() {  // an error is only logged: the game can be played without a HUD
  Ref<IHud> hud;
  try {
    if (auto model = co_await _gui.LoadSafe(); model && Alive()) hud = Clone(model->Root()).Find<IHud>();
    if (Alive() && Facade::InDungeon()) co_await Assets::Spawn("DungeonGUI");
  } catch (const std::exception& error) { Log::Exception(error, this); }
  co_return hud;
}

Task<> Gameplay::RespawnPlayerAsync(std::string reason, bool afterDeath) {
  if (respawnInFlight) {
    co_await respawnInFlight->Task();
    co_return;
  }
  Log::Info("[Gameplay] the scene is loaded anew: {}", reason);
  RespawnedAfterDeath = afterDeath;
  respawnInFlight.emplace(nullptr);
  const Finally land{[] {
    if (auto merged = std::exchange(respawnInFlight, std::nullopt)) merged->TrySet();
  }};

  // Otherwise the HUD would be seen for a moment after the death screen.
  if (Facade::Gameplay && Facade::Gameplay->_curtain) Facade::Gameplay->_curtain->SetActive(true);
  Reloading.RaiseGuarded();
  DeadPlayerCoinsInteractable::RemovePrev();
  HeroProgress().RuntimeObjectStates.ClearItems();
  co_await WorldStreamer::WaitForCompletionAndClearAsync();
  MiniTeleportInteractable::Remove();
  co_await GameExit::OrToMenu(WithoutResult(Assets::LoadScene(SceneAddress, SceneMode::Alone).Wait()));
}

void Gameplay::Describe(Fields& f) {
  f("gui", _gui);
  f("player", _player);
  f("defaultFountain", _defaultFountain, Fill::Required);
  f("curtain", _curtain);
}
