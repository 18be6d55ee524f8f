/*
 * Runs the crystal's trial: its length, its look and its two endings. OnCreated pools the portals,
 * SetUp seeds the random streams, and Begin starts the countdown and the assault side by side.
 * Succeed and Fail both pass TryEnd, which cancels the tasks waiting on Running(), then play the
 * ending, swap the crystal for its remains and kill the enemies that are left.
 */
#include "game/dungeons/defence/dungeon_black_crystal.hpp"

#include "engine/animation/animator.hpp"
#include "engine/data/checker.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/animator_events.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/traps/dungeon_damage_portal.hpp"
#include "game/world/ropes/rope_line_renderer.hpp"

REGISTER_TYPE(DungeonBlackCrystal);

DungeonBlackCrystal::DungeonBlackCrystal()
    : DefenceTrial("dungeon-defend-challenge", DefenceHorde::Loot::IsClearedAway),
      _floorTuning{{3, 1.5f, 3}, {4, 1.5f, 3}, {5, 1.5f, 4}, {6, 2, 4}, {7, 2, 4}, {8, 2, 5}} {}

// Takes the row with the highest floor that the level has reached. With the rows above, level 10
// gets the row of floor 8, and level 2, below them all, gets the first. An endless stage, or a
// missing stage or level, gets the last. The list must not be empty and must ascend.
const DungeonBlackCrystal::FloorTuning& DungeonBlackCrystal::Tuning() const {
  const auto stage = Placed().Block ? Placed().Block->DungeonLevelStage : nullptr;
  if (!stage || !stage->Level || stage->IsEndless()) return _floorTuning.back();
  const auto isFor = [&](const FloorTuning& row) { return row.Floor <= stage->Level->Level; };
  const auto deepestFirst = std::views::reverse(_floorTuning);
  const auto row = std::ranges::find_if(deepestFirst, isFor);
  return row == deepestFirst.end() ? _floorTuning.front() : *row;
}

// 1.5 minutes make 90 seconds.
int DungeonBlackCrystal::FullSeconds() const { return RoundToInt(Tuning().Minutes * 60); }

LocString DungeonBlackCrystal::TaskText() const {
  if (IsBegun()) return {"Master", "Defend The Crystal First"};
  return {"Master", "Activate The Crystal First"};
}

void DungeonBlackCrystal::SetUp(const PlacedDungeonBlock& placed) {
  DefenceTrial::SetUp(placed);
  // Enemies and damage portals draw from separate streams, because their loops run at the same
  // time: how often one draws must not change what the other gets.
  _spawnRandom = DungeonRolls::Stream(placed.BlockGuid, "spawns", "defend");
  _portalRandom = DungeonRolls::Stream(placed.BlockGuid, "portals", "defend");
}

void DungeonBlackCrystal::OnCreated() {
  DefenceTrial::OnCreated();
  PoolPortals();
}

void DungeonBlackCrystal::Begin() {
  constexpr int ShownAhead = 1;
  _activatedVfx->Play();
  _events->Find<Animator>()->SetTrigger("GoDown");
  // Started before the assault, which reads Progress() and so needs the countdown's _left.
  CountDown(ShownAhead).Detach();
  Assault().Detach();
}

Task<> DungeonBlackCrystal::Succeed() {
  if (!TryEnd()) co_return;
  // TryEnd has already made IsSolved() true, so listeners learn of the success before the ending
  // has played.
  Updated.RaiseLogged();
  Play(_successSfx);
  _successVfx->Play();
  co_await PlayEnding();
  Become(*_success);
  Play(_successFallSfx);
  co_await Horde().KillAll();
}

Task<> DungeonBlackCrystal::Fail() {
  constexpr double Pause = 0.1;
  if (!TryEnd()) co_return;
  Play(_failSfx);
  _deathVfx->Play();
  co_await PlayEnding();
  Become(*_broken);
  Play(_brokenSfx);
  co_await Wait::Seconds(Pause, this);
  KillHero();
  // IsSolved() is true after a loss as well, as it only says that the trial is over. Listeners are
  // told here only after KillHero.
  Updated.RaiseLogged();
  co_await Wait::Seconds(Pause, this);
  co_await Horde().KillAll();
}

// Returns once the animation has sent its event. Become must wait for that, since it switches off
// the animator that the event depends on.
Task<> DungeonBlackCrystal::PlayEnding() {
  _activatedVfx->Stop();
  _events->Find<Animator>()->SetTrigger("Complete");
  co_await _events->WaitForEvent("completed");
}

// Sets only the final look, without sounds, effects or kills, and can be repeated without harm.
void DungeonBlackCrystal::ShowSolved() { Become(*_success); }

void DungeonBlackCrystal::Become(SceneObject& remains) {
  _events->Find<Animator>()->SetEnabled(false);
  _body->SetActive(false);
  remains.SetActive(true);
  for (const auto& chain : _chains) chain->Object().SetActive(false);
}

// Starts all sounds of the list together at the crystal; an empty list is silent.
void DungeonBlackCrystal::Play(const Sounds& sounds) const {
  for (const auto& sound : sounds) SoundManager::PlaySfx(Tf().Position(), sound);
}

void DungeonBlackCrystal::FloorTuning::Describe(Fields& f) {
  f("floor", Floor);
  f("minutes", Minutes);
  f("maxAliveEnemies", MaxAliveEnemies);
}

void DungeonBlackCrystal::Describe(Fields& f) {
  DefenceTrial::Describe(f);
  f("events", _events, Fill::Required);
  f("body", _body, Fill::Required);
  f("broken", _broken, Fill::Required);
  f("success", _success, Fill::Required);
  f("chains", _chains);
  f("activatedVfx", _activatedVfx, Fill::Required);
  f("deathVfx", _deathVfx, Fill::Required);
  f("successVfx", _successVfx, Fill::Required);
  f("floorTuning", _floorTuning);
  f("failSfx", _failSfx);
  f("successSfx", _successSfx);
  f("brokenSfx", _brokenSfx);
  f("successFallSfx", _successFallSfx);
  f("maxPortalsCount", _maxPortalsCount);
  f("minDelayBetweenSpawns", _minDelayBetweenSpawns);
  f("spawnPerCycle", _spawnPerCycle);
  f("spawnerPortals", _spawnerPortals);
  f("damagePortals", _damagePortals);
  f("maxAnimationPerNormalizedTime", _maxAnimationPerNormalizedTime);
  f("maxDamagePortalsPerNormalizedTime", _maxDamagePortalsPerNormalizedTime);
  f("damagePortalsEachSeconds", _damagePortalsEachSeconds);
  f("portalOpen", _portalOpen);
}

void DungeonBlackCrystal::Validate(Checker& check) const {
  DefenceTrial::Validate(check);
  // Tuning takes the first or last row when no other fits, so there must be one.
  check.Expect(!_floorTuning.empty(), "doesn't say how long it must be defended");
  // OpenPortals may open this many portals in one cycle, each on a spot of its own.
  check.Expect(_maxPortalsCount > 0 && int(_spawnerPortals.size()) >= _maxPortalsCount,
               "has fewer portals than may open at once");
}
