#include "game/arena/arena.hpp"

#include "engine/core/start_up.hpp"
#include "game/arena/arena_record.hpp"
#include "game/arena/arena_spawner.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/hero/hero_hooks.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_ArenaScore;

REGISTER_TYPE(Arena);

namespace {
constexpr double AfterFailedWave = 1;

bool ShowScoreOfFallenHero() {
  if (!Arena::HoldsHero()) return false;
  WindowManager::OpenWindowAsync(WindowOf<Window_ArenaScore>).Detach();
  return true;
}
}  // namespace

START_UP(ResetStatics, [] { Arena::RunEnded.Clear(); });
START_UP(BeforeFirstScene, [] { HeroHooks::DefeatWindowReplaced.Add(&ShowScoreOfFallenHero); });

void Arena::Describe(Fields& f) {
  f("spawners", _spawners, Fill::Child);
  f("activateTrigger", _activateTrigger, Fill::Required);
  f("lockPlayerTrigger", _lockPlayerTrigger, Fill::Required);
  f("deathGoldPosition", _deathGoldPosition, Fill::Required);
  f("initialWaves", InitialWaves);
  f("loopWaves", LoopWaves);
  f("bossWaves", BossWaves);
  f("wavesUntilBoss", _wavesUntilBoss);
  f("bossSpawnPoints", _bossSpawnPoints);
  f("leadOutAfterSeconds", _leadOutAfterSeconds);
  f("leadOutCheckSeconds", _leadOutCheckSeconds);
}

void Arena::Validate(Checker& check) const {
  check.Expect(!_spawners.empty(), "has no spawn rooms");
  for (const auto* waves : {&InitialWaves, &LoopWaves, &BossWaves})
    for (const WaveSettings& wave : *waves) check.Expect(!wave.EnemyPrefabs.empty(), "has a wave without enemies");
}

bool Arena::HoldsHero() { return Facade::Arena && Facade::Arena->IsPlayerInside(); }

void Arena::OnFirstFrame() {
  _lockPlayerTrigger->Activator.Activated.Add(this, [this] { _isPlayerInside = true; });
  _activateTrigger->Activator.StateChanged.Add(this, [this](bool isOn) {
    if (Facade::Player) Facade::Player->ReviveDisabler.Set(this, isOn);
  });
  _activateTrigger->Activator.Activated.Add(this, &Arena::Begin);
  Facade::Arena = this;
}

void Arena::OnDestroyed() {
  if (_gui) _gui->Destroy();
}

Task<> Arena::Begin() {
  if (std::exchange(_isWorking, true)) co_return;
  Facade::Player->Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { OnHeroDied(); });
  Facade::ArenaRecord->BeginRun();
  Facade::ArenaRecord->Sync().Detach();
  CountRunRewards();
  LeadOutLingeringEnemies().Detach();
  co_await ShowGui();

  // keepPlaying returns false only once the arena is destroyed, so the waves go on after the hero's death.
  const ArenaWavePlan::Steps steps(int(InitialWaves.size()), int(LoopWaves.size()), int(BossWaves.size()),
                                   _wavesUntilBoss);
  const Callback<Task<>(Step)> play(this, [this](Step step) { return PlayStep(step); });
  const Callback<bool()> keepPlaying(this, [] { return true; });
  const Callback<Task<>()> afterFailure(this, [this]() -> Task<> { return Wait::Seconds(AfterFailedWave, this); });
  co_await ArenaWavePlan::Play(steps, play, keepPlaying, afterFailure);
}

void Arena::CountRunRewards() {
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  hero.Progress.Player.Level.Experience.ValueChanged.Add(this, [this](const auto& change) {
    if (!_runEnded && change.NewValue > change.OldValue) _experienceGained += change.NewValue - change.OldValue;
  });
  hero.Wallet[CurrencyType::Gold].Amount.ValueChanged.Add(this, [this](const auto& change) {
    if (!_runEnded && change.NewValue > change.OldValue)
      _goldPickedUp += int((change.NewValue - change.OldValue).ToWhole());
  });
}

Task<> Arena::LeadOutLingeringEnemies() {
  while (!_runEnded) {
    co_await Wait::Seconds(_leadOutCheckSeconds, this);
    for (const auto room : _spawners)
      for (const auto enemy : room->LingeringEnemies(Time::Now(), _leadOutAfterSeconds)) room->LeadOut(enemy);
  }
}

// The run goes on even if this fails.
Task<> Arena::ShowGui() {
  try {
    const Ref<SceneObject> gui = co_await Assets::Spawn(std::string(GuiAddress));
    if (Alive())
      _gui = gui;
    else if (gui)
      gui->Destroy();
  } catch (const std::exception& error) { Log::Exception(error, this); }
}

void Arena::OnHeroDied() {
  Facade::CurrentRestoreGoldPositionOverride = _deathGoldPosition->Position();
  EndRun();
}

void Arena::EndRun() {
  if (_runEnded || !_isPlayerInside) return;
  _runEnded = true;
  Facade::ArenaRecord->EndRun(_score);
  RunEnded.RaiseLogged(*this);
}
