/*
 * Opens a pillar chest once all torches or statues of its puzzle are right, and poses the statues.
 * The two activators listen to their pieces and test the whole list again at each event, so they
 * keep no progress of their own. A missing piece counts as right, and an empty list as solved. The
 * randomizer sets what the statues have to face, then shows them solved if the chest is open, or
 * else turns and moves them at random where that is set.
 */
#include "game/economy/chests/pillar_chest_puzzles.hpp"

#include "game/economy/chests/loot_chest.hpp"
#include "game/economy/chests/pillar_loot_chest.hpp"
#include "game/world/mechanisms/env_torch.hpp"
#include "game/world/pulling/movable_ab_dolly_intractable.hpp"
#include "game/world/statues/movable_statue_locker.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

REGISTER_TYPE(PillarLootChestTorchesActivator);
REGISTER_TYPE(PillarLootChestActivator_InteractionValidator);
REGISTER_TYPE(PillarLootChest_StatuesRandomizer);

namespace {
using StatuePuzzle = PillarLootChestActivator_InteractionValidator;

// A statue that can't turn gets no facing lock here even if it carries one, so its direction is
// neither tested nor changed.
Ref<RotateStatueGatesLock> FacingLockOf(const MovableABDollyIntractable& statue) {
  return statue.CanRotateY() ? statue.Find<RotateStatueGatesLock>() : nullptr;
}

// With AutoLock the locker alone decides, and the facing isn't looked at. Otherwise a movable
// statue with a locker has to be locked in place, and a facing lock, if there is one, has to be
// unlocked.
bool IsSolved(Ref<MovableABDollyIntractable> statue) {
  if (!statue) return true;
  const auto locker = statue->Find<MovableStatueLocker>();
  if (locker && locker->AutoLock) return locker->IsLocked();
  if (locker && statue->CanMove() && !locker->IsLocked()) return false;
  const auto facing = FacingLockOf(*statue);
  return !facing || facing->State() == GatesValidationState::Unlocked;
}
}  // namespace

// Not before the first frame: a dungeon block gives its torches other flags after they are made.
void PillarLootChestTorchesActivator::OnFirstFrame() {
  for (auto torch : _torches)
    if (torch) torch->Flag().ValueChanged.Add(this, [this](const auto&) { UpdateState(); });
  UpdateState();
}

// May run again after the puzzle is solved: Open returns at once while the chest cracks or when it
// is open.
void PillarLootChestTorchesActivator::UpdateState() {
  if (std::ranges::all_of(_torches, [](auto torch) { return !torch || torch->Flag(); }))
    _pillarLootChest->Open().Detach();
}

void PillarLootChestTorchesActivator::Describe(Fields& f) {
  f("pillarLootChest", _pillarLootChest, Fill::Self);
  f("torches", _torches);
}

void StatuePuzzle::OnCreated() {
  for (auto statue : _interactables) {
    if (!statue) continue;
    if (const auto facing = FacingLockOf(*statue)) facing->Updated.Add(this, &StatuePuzzle::UpdateState);
    if (const auto locker = statue->Find<MovableStatueLocker>()) locker->Locked.Add(this, &StatuePuzzle::UpdateState);
  }
}

void StatuePuzzle::UpdateState() {
  if (!std::ranges::all_of(_interactables, IsSolved)) return;
  _pillarLootChest->Open().Detach();
  for (auto statue : _interactables)
    if (const auto locker = statue ? statue->Find<MovableStatueLocker>() : nullptr) locker->Lock();
}

void StatuePuzzle::Describe(Fields& f) {
  f("pillarLootChest", _pillarLootChest, Fill::Self);
  f("interactables", _interactables);
}

void PillarLootChest_StatuesRandomizer::OnFirstFrame() {
  const bool isSolved = _pillarLootChest->Chest().IsOpened();
  for (auto statue : _interactables) {
    PlaceStatue(*statue, isSolved);
    TurnStatue(*statue, isSolved);
  }
}

void PillarLootChest_StatuesRandomizer::PlaceStatue(const MovableABDollyIntractable& statue, bool isSolved) const {
  const auto locker = statue.Find<MovableStatueLocker>();
  if (!locker || !statue.CanMove()) return;
  // A solved puzzle puts the statue in its locked place even when random positions are off.
  if (isSolved)
    locker->Move().SetPosition(locker->LockedPlace().Position());
  else if (_randomizePosition)
    locker->Move().SetPosition(Lerp(statue.From()->Position(), statue.To()->Position(), Random::Value()));
}

void PillarLootChest_StatuesRandomizer::TurnStatue(const MovableABDollyIntractable& statue, bool isSolved) const {
  const auto lock = FacingLockOf(statue);
  if (!lock) return;
  const Vec3 chest = _pillarLootChest->Tf().Position();
  // The target takes the chest's X and Z but keeps its own height. This is done even if the statue
  // is then left as it stands.
  lock->LookAt().SetPosition({chest.X, lock->LookAt().Position().Y, chest.Z});

  Vec3 way = chest - lock->Forward().Position();
  way.Y = 0;
  constexpr int LeastTurn = 30;  // degrees; a turn below 18 would count as right, and the puzzle would solve itself
  if (isSolved) {
    lock->Forward().SetRotation(Quat::Look(way));
  } else if (_randomizeRotation) {
    // Counted from the right direction: 30 and 330 both leave the statue 30 degrees off, one to
    // each side, and 180 turns its back to the chest.
    const auto turn = float(Random::Int(LeastTurn, 360 - LeastTurn));
    lock->Forward().SetRotation(Quat::AngleAxis(turn, Vec3::Up) * Quat::Look(way));
  }
}

void PillarLootChest_StatuesRandomizer::Describe(Fields& f) {
  f("pillarLootChest", _pillarLootChest, Fill::Self);
  f("interactables", _interactables);
  f("randomizeRotation", _randomizeRotation);
  f("randomizePosition", _randomizePosition);
}
