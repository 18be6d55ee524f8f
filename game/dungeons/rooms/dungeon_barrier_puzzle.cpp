/*
 * Lets the player put out pylons by holding them, and removes the barrier when the task is done.
 * The rules and their progress live in Puzzle(), and this class turns them into lights, guards,
 * waves and messages. A pylon calls BeginHold, whose Hold routine ticks the rules in each frame
 * until the hold is done or cancelled. Hold and ForceOff both finish in SwitchedOff, which updates
 * the room.
 */
#include "game/dungeons/rooms/dungeon_barrier_puzzle.hpp"

#include "engine/data/checker.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/pieces/unbroken_work.hpp"
#include "game/dungeons/rooms/dungeon_barrier_pylon.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"

REGISTER_TYPE(DungeonBarrierPuzzle);
DEBUG_COMMAND(&DungeonBarrierPuzzle::ForceOff,
              {.Prefix = "dungeon", .Description = "Put out a pylon of a dungeon's barrier", .Options = {{"pylon"}}});

BarrierPuzzle DungeonBarrierPuzzle::Roll(const Guid& block, std::string_view key, int floor) const {
  return BarrierPuzzle::Roll(block, key, floor);
}

void DungeonBarrierPuzzle::Arrange() {
  Puzzle().Cancel();  // the rules outlive the room, but the routine that holds a pylon doesn't
  for (int i = 0; const auto& pylon : _pylons) {
    // Each pylon gets its index here and passes it back in CanStart and BeginHold.
    pylon->Bind(*this, i, Puzzle().IsOff(i));
    ++i;
  }
  _barrier->SetActive(!Puzzle().IsSolved());
}

void DungeonBarrierPuzzle::OnAttached() {
  // The rules remember which pylons were touched, so their guards are woken here without a new
  // touch.
  for (int i = 0; i < Puzzle().Pylons; ++i)
    if (Puzzle().IsWoken(i)) WakeGuards(i);
}

void DungeonBarrierPuzzle::WakeGuards(int pylon) {
  const auto& guards = _guards[size_t(pylon)];
  if (guards->Running()) guards->Activator.Activate(this);
}

void DungeonBarrierPuzzle::BeginHold(int pylon) {
  bool isFirstTouch = false;
  // Start has to succeed before Hold runs, because Hold's loop ends at once unless the rules name
  // this pylon as the one being held. It also reports whether the guards are still to be woken.
  if (!IsAttached() || !Puzzle().Start(pylon, isFirstTouch)) return;
  if (isFirstTouch) WakeGuards(pylon);
  Hold(pylon).Detach();
}

Task<> DungeonBarrierPuzzle::Hold(int pylon) {
  DungeonBarrierPylon& held = *_pylons[size_t(pylon)];
  const UnbrokenWork work(held, BarrierPuzzle::Reach);
  // The rules decide when the hold is over. The loop just follows Holding(), so cancelling in
  // Arrange ends it too.
  while (Puzzle().Holding() == pylon) {
    held.ShowProgress(float(Puzzle().HoldProgress()));
    co_await Wait::NextFrame(this);
    const BarrierHold hold = Puzzle().Tick(Time::Delta(), work.KeepsOn());
    if (hold == BarrierHold::Done) SwitchedOff(pylon);
    // Only a cancelled hold resets the orb here. For a finished one, SwitchedOff does it through
    // Show.
    if (hold == BarrierHold::Cancelled) {
      held.ShowProgress(0);
      TellHero("Dungeon Barrier Interrupted");
    }
  }
}

void DungeonBarrierPuzzle::SwitchedOff(int pylon) {
  DungeonBarrierPylon& dark = *_pylons[size_t(pylon)];
  dark.Show(true);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), dark.Tf().Position()).Detach();
  // Comes before the check for a remaining task, so the last pylon also sends whatever extra waves
  // the rules have for it.
  SendExtraWaves(pylon).Detach();
  if (HasTask()) {
    ShowTask();
    return;
  }
  _barrier->SetActive(false);
  TellHero("Dungeon Barrier Down");
  Updated.RaiseLogged();
}

void DungeonBarrierPuzzle::ForceOff(int pylon) {
  // The number can come from a typed command, so it is checked before anything is indexed with it.
  // A pylon that is already off is skipped, or its waves would come again.
  if (pylon < 0 || pylon >= Puzzle().Pylons || Puzzle().IsOff(pylon)) return;
  // Read before SwitchOff changes the rules, so that the answer tells whether the guards were
  // awake until now.
  const bool wereAwake = Puzzle().IsWoken(pylon);
  Puzzle().SwitchOff(pylon);
  if (!wereAwake) WakeGuards(pylon);
  SwitchedOff(pylon);
}

Task<> DungeonBarrierPuzzle::SendExtraWaves(int pylon) {
  const auto waves = Puzzle().ExtraWaves(pylon);
  for (int wave = 0; wave < int(waves.size()); ++wave) {
    // The delay also precedes the first wave: by default, waves come 1 and 2 seconds after the
    // pylon goes out, whether or not earlier enemies are dead.
    co_await Wait::Seconds(_waveDelay, this);
    for (int i = 0; i < int(waves[size_t(wave)].size()); ++i) SendExtra(pylon, wave, i);
  }
}

// The enemies come out of the ground on both sides of the pylon.
void DungeonBarrierPuzzle::SendExtra(int pylon, int wave, int index) {
  const AmbushSpawn& spawn = Puzzle().ExtraWaves(pylon)[size_t(wave)][size_t(index)];
  // Mage is translated by name and the other slots by their number, so the values of the two enums
  // have to match for those.
  const auto slot = spawn.Slot == AmbushSlot::Mage ? EnemySlotType::Staff : EnemySlotType(spawn.Slot);
  // Even indices go to one side and odd ones to the other, facing away from the pylon. Enemies 0
  // and 2 therefore get the same spot, _waveRadius from its centre.
  const Vec3 side = index % 2 == 0 ? Vec3::Forward : -Vec3::Forward;
  const Vec3 place = _pylons[size_t(pylon)]->Tf().Position() + side * _waveRadius;
  const auto spawner = BlockSpawn::Ready(Tf(), Placed().Block,
                                         {.Name = fmt::format("[barrier {}.{}.{}]", pylon, wave, index),
                                          .Key = fmt::format("{}:barrier:{}:{}:{}", RollKey(), pylon, wave, index),
                                          .Enemy = _waveGroup->PickEnemy(slot, spawn.PickUnit),
                                          .Place = Pose{place, Quat::Look(side)},
                                          .GroundReach = 2.5f,
                                          .Level = BlockSpawn::LevelFor(*Placed().Block, spawn.LevelUnit)},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) return;
  // Both overrides are changed before SpawnAsync, so that they are in place when the enemy is
  // made.
  spawner->Overrides.Remove("dungeon-level-scaling");  // so that DungeonEnemyScaling skips the enemy
  spawner->Overrides.Set({.Name = "skeleton-appear-from-ground"});
  spawner->SpawnAsync();
}

void DungeonBarrierPuzzle::Validate(Checker& check) const {
  // Both lists are indexed by pylon number, so each needs an entry for every pylon.
  check.Expect(_pylons.size() == BarrierPuzzle::Pylons && _guards.size() == BarrierPuzzle::Pylons,
               "needs three pylons, and a trigger that wakes the guards of each");
}

void DungeonBarrierPuzzle::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("pylons", _pylons);
  f("guards", _guards);
  f("barrier", _barrier, Fill::Required);
  f("waveGroup", _waveGroup, Fill::Required);
  f("waveDelay", _waveDelay);
  f("waveRadius", _waveRadius);
}
