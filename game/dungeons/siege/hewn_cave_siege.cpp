/*
 * Runs the siege from its start to one of two endings. Begin launches the countdown and the
 * spawning of enemies side by side and returns without waiting for them. Succeed and Fail both
 * pass through TryEnd before they change anything, and both finish by killing the horde. How long
 * the spring must be held depends on the current floor.
 */
#include "game/dungeons/siege/hewn_cave_siege.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_siege_rules.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(HewnCaveSiege);

int HewnCaveSiege::FullSeconds() const { return HewnCaveSiegeRules::HoldSeconds(CurrentStage::Floor()); }

LocString HewnCaveSiege::TaskText() const {
  constexpr int Minute = 60;
  // Seconds are padded to two digits: 65 seconds read "1:05".
  return {"Master", "Dungeon Siege Task", fmt::format("{}:{:02}", FullSeconds() / Minute, FullSeconds() % Minute)};
}

void HewnCaveSiege::SetUp(const PlacedDungeonBlock& placed) {
  DefenceTrial::SetUp(placed);
  // Replaces the default seed with a stream keyed by the block, from which Spawn draws its points
  // one after another.
  _pointRandom = DungeonRolls::Stream(placed.BlockGuid, "siege-points", "defend");
}

void HewnCaveSiege::Begin() {
  SoundManager::PlaySfx(Tf().Position(), _beginSfx);
  TellHero("Dungeon Siege Hold");
  CountDown().Detach();
  SpawnLoop().Detach();
}

Task<> HewnCaveSiege::Succeed() {
  if (!TryEnd()) co_return;
  SoundManager::PlaySfx(Tf().Position(), _heldSfx);
  ShowSolved();
  TellHero("Dungeon Siege Held");
  // Listeners hear of the success before the horde is killed, so they don't wait for its end.
  Updated.RaiseLogged();
  co_await Horde().KillAll();
}

Task<> HewnCaveSiege::Fail() {
  constexpr double Pause = 0.6;
  // Asked before the pause, so that a Succeed called during those 0.6 seconds finds the trial
  // already ended.
  if (!TryEnd()) co_return;
  SoundManager::PlaySfx(Tf().Position(), _brokenSfx);
  _whole->SetActive(false);
  _broken->SetActive(true);
  _flowing->Stop();
  // Leaves the broken spring in view for a moment before the hero dies.
  co_await Wait::Seconds(Pause, this);
  KillHero();
  Updated.RaiseLogged();
  co_await Horde().KillAll();
}

void HewnCaveSiege::ShowSolved() { _successFx->SetActive(true); }

void HewnCaveSiege::Describe(Fields& f) {
  DefenceTrial::Describe(f);
  f("whole", _whole, Fill::Required);
  f("broken", _broken, Fill::Required);
  f("flowing", _flowing, Fill::Required);
  f("successFx", _successFx, Fill::Required);
  f("splash", _splash);
  f("waterPoints", _waterPoints);
  f("tunnelPoints", _tunnelPoints, Fill::Required);
  f("spawnPerCycle", _spawnPerCycle);
  f("maxAliveEnemies", _maxAliveEnemies);
  f("minDelayBetweenSpawns", _minDelayBetweenSpawns);
  f("delayBetweenEnemies", _delayBetweenEnemies);
  f("beginSfx", _beginSfx);
  f("brokenSfx", _brokenSfx);
  f("heldSfx", _heldSfx);
}
