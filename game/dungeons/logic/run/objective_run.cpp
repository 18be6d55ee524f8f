/*
 * Turns the events of a run into progress on three objectives, and queues each change until
 * DrainChanges hands it over. The handlers collect GUIDs, counts and times, and pass them on to
 * whichever objective Find returns for a kind. SetProgress, Win and Fail touch only an objective
 * that is still in progress, so a result is final. OnRunStarted has to come first, because it sets
 * the start time and the health that later handlers measure against. Clear settles what is decided
 * at the end of the stage, and OnRunEnded freezes everything.
 */
#include "game/dungeons/logic/run/objective_run.hpp"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/plan/end_trial_once.hpp"

using enum ObjectiveKind;

namespace {
StageObjectives LastDoorOnly(StageKey stage) {
  return {.Stage = stage, .Clear = {.Id = "clear.open_last_door", .Group = "clear"}};
}

// Multiplies before it divides, so that whole percentages have no rounding error.
double Percent(double part, double whole) { return part * 100 / whole; }

// A pick's own window takes precedence if it is at least 1 second.
double Window(const PickedObjective& pick, double otherwise) { return pick.Second >= 1 ? pick.Second : otherwise; }
}  // namespace

ObjectiveRun::ObjectiveRun(ObjectiveRunContext context, const PredictedStage* prediction)
    : _context(std::move(context)) {
  if (prediction) _context.Fill(*prediction);
  // Read after Fill, so the fallback is only for a context that has no objectives even then.
  StageObjectives objectives = _context.Objectives.value_or(LastDoorOnly(_context.Stage));
  for (ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial}) {
    const PickedObjective& pick = objectives[slot];
    Objective& objective = _slots[size_t(slot)];
    objective = {slot, prediction ? EndTrialOnce::Reachable(pick, *prediction, _context.EndTrialDone) : pick};
    // HpFloor counts down from 100 percent, the others up from 0.
    objective.Current = pick.Kind == HpFloor ? 100 : 0;
    // True if Reachable has lowered a real target to below 1, so that nothing is left to reach.
    // SetProgress never wins at such a target, so OnRunStarted does it.
    objective.WonAtStart =
        pick && pick.WinsAt == WinMoment::WhenReached && pick.Target >= 1 && objective.Pick.Target < 1;
  }
}

StarMask ObjectiveRun::WonThisRun() const {
  StarMask won = StarMask::None;
  for (const Objective& objective : _slots)
    if (objective.State == ObjectiveState::Won) won = won | ToMask(objective.Slot);
  return won;
}

std::vector<ObjectiveChange> ObjectiveRun::DrainChanges() { return std::exchange(_pending, {}); }

ObjectiveRun::Objective* ObjectiveRun::Find(ObjectiveKind kind) {
  // Finds only the first slot with this kind, so a stage should pick a kind no more than once.
  auto found = std::ranges::find_if(_slots, [kind](const Objective& o) { return o.Pick && o.Pick.Kind == kind; });
  return found == _slots.end() ? nullptr : &*found;
}

bool ObjectiveRun::IsOpen(const Objective& objective) const {
  return !_over && objective.Pick && objective.State == ObjectiveState::InProgress;
}

void ObjectiveRun::Change(Objective& objective, ObjectiveChangeKind kind) {
  _pending.push_back({objective.Slot, kind, objective.Progress()});
}

void ObjectiveRun::SetProgress(Objective& objective, int value) {
  if (!IsOpen(objective) || objective.Current == value) return;
  objective.Current = value;
  Change(objective, ObjectiveChangeKind::Progress);

  const PickedObjective& pick = objective.Pick;
  // The Progress change is queued before Won, since a won objective takes no more progress.
  // OpenLastDoor is left to Clear.
  if (pick.WinsAt == WinMoment::WhenReached && pick.Kind != OpenLastDoor && pick.Target > 0 && value >= pick.Target)
    Win(objective);
}

void ObjectiveRun::SetProgress(ObjectiveKind kind, int value) {
  if (Objective* objective = Find(kind)) SetProgress(*objective, value);
}

void ObjectiveRun::Increment(ObjectiveKind kind) {
  if (Objective* objective = Find(kind)) SetProgress(*objective, objective->Current + 1);
}

void ObjectiveRun::Win(Objective& objective) {
  if (!IsOpen(objective)) return;
  objective.State = ObjectiveState::Won;
  Change(objective, ObjectiveChangeKind::Won);
}

void ObjectiveRun::Fail(Objective& objective) {
  if (!IsOpen(objective) || !objective.Pick.CanFail) return;
  objective.State = ObjectiveState::Failed;
  Change(objective, ObjectiveChangeKind::Failed);
}

void ObjectiveRun::Fail(ObjectiveKind kind) {
  if (Objective* objective = Find(kind)) Fail(*objective);
}

void ObjectiveRun::CountNew(Guids& seen, const Guid& guid, std::initializer_list<ObjectiveKind> kinds) {
  if (!seen.insert(guid).second) return;
  // The size of the set is the progress, so an event repeated for the same GUID adds nothing.
  for (ObjectiveKind kind : kinds) SetProgress(kind, int(seen.size()));
}

void ObjectiveRun::OnRunStarted(const RunStarted& e) {
  // A repeated event must not move the start time or count earlier chests again.
  if (std::exchange(_started, true)) return;
  _startTime = e.Time;
  _maxHpAtStart = e.PlayerMaxHp;
  if (_context.DailyChests) CountChestsOpenedEarlier(*_context.DailyChests);
  for (Objective& objective : _slots)
    if (objective.WonAtStart) Win(objective);
}

// A chest opens once a week, so one that an earlier run has opened can't be opened for this one.
void ObjectiveRun::CountChestsOpenedEarlier(const IDailyChestStore& chests) {
  const auto isOpened = [&](const Guid& chest) { return chests.IsOpened(chest); };
  if (_context.ChestGuids) {
    // These go into the set that OnChestOpened fills, so none counts twice: 2 opened earlier and 1
    // new one make 3.
    std::ranges::copy_if(*_context.ChestGuids, std::inserter(_openedChests, _openedChests.end()), isOpened);
    SetProgress(OpenChests, int(_openedChests.size()));
  }
  if (std::ranges::any_of(_context.VaultChestGuids, isOpened)) SetProgress(Vault, 1);
}

void ObjectiveRun::OnEnemyKilled(const EnemyKilled& e) {
  CountKill(e);
  if (e.Killer == KillerClass::Player || e.Killer == KillerClass::Trap) CountKillStreak(e.Time);
  if (e.Killer == KillerClass::Trap) Increment(TrapKills);

  Objective* blockKills = Find(BlockKills);
  // The window includes its end: with 3 seconds and a block at 10, a kill at 13 still counts.
  if (blockKills && e.Killer == KillerClass::Player &&
      e.Time - _lastBlockTime <= Window(blockKills->Pick, _context.BlockKillWindowSeconds))
    Increment(BlockKills);

  Objective* elementKills = Find(ElementKills);
  if (!elementKills) return;
  DungeonElement element = elementKills->Pick.Element;
  // A kill counts once, even if both its element and a status match.
  if (element != DungeonElement::None && (element == e.Element || e.HadStatus(element))) Increment(ElementKills);
}

void ObjectiveRun::CountKill(const EnemyKilled& e) {
  // Without a GUID a repeated kill can't be recognised, so these have a plain counter instead of a
  // set.
  if (!e.SlotGuid) {
    ++_unslottedKills;
    UpdateKillCounts();
    return;
  }
  // A kill in a held slot counts nothing here, but OnSlotResolved can still count the slot,
  // because ResolveSlot doesn't look at held ones.
  if (_context.HeldSlotGuids && _context.HeldSlotGuids->contains(e.SlotGuid)) return;

  // Without a list of slots, the enemy's origin decides whether it was planned.
  bool planned = _context.SlotGuids ? _context.SlotGuids->contains(e.SlotGuid) : e.Origin == EnemyOrigin::Other;
  if (planned) {
    ResolveSlot(e.SlotGuid);
    return;
  }
  if (!_unplannedKills.insert(e.SlotGuid).second) return;
  if (e.Origin == EnemyOrigin::ChestGuard) _guardKills.insert(e.SlotGuid);
  UpdateKillCounts();
}

void ObjectiveRun::ResolveSlot(const Guid& slot) {
  if (!slot || (_context.SlotGuids && !_context.SlotGuids->contains(slot))) return;
  if (_resolvedSlots.insert(slot).second) UpdateKillCounts();
}

void ObjectiveRun::UpdateKillCounts() {
  if (Objective* all = Find(SlayAll)) {
    int slain = int(_resolvedSlots.size() + _guardKills.size());
    // Guards can make up for planned enemies, but not exceed the target: 9 slots and 2 guards show
    // 10 of 10.
    SetProgress(*all, all->Pick.Target >= 1 ? std::min(slain, all->Pick.Target) : slain);
  }
  // Killed guards are among _unplannedKills already, so adding _guardKills here would count them
  // twice.
  SetProgress(Kills, int(_resolvedSlots.size() + _unplannedKills.size()) + _unslottedKills);
}

void ObjectiveRun::CountKillStreak(double time) {
  ++_streak;
  // Damage resets _streak, while the objective keeps the best streak so far.
  if (Objective* streak = Find(KillStreak)) SetProgress(*streak, std::max(streak->Current, _streak));

  Objective* multikill = Find(Multikill);
  if (!multikill) return;
  _killTimes.push_back(time);
  // Only the latest kills up to the target matter. With a target of 3 and a window of 3 seconds,
  // kills at 1, 5, 6 and 7 leave the last three, which all count.
  if (int(_killTimes.size()) > std::clamp(multikill->Pick.Target, 1, 32)) _killTimes.erase(_killTimes.begin());
  double window = Window(multikill->Pick, _context.MultikillWindowSeconds);
  auto together = std::ranges::count_if(_killTimes, [&](double other) { return time - other <= window; });
  SetProgress(*multikill, std::max(multikill->Current, int(together)));
}

void ObjectiveRun::OnPlayerDamaged(const PlayerDamaged& e) {
  bool hurt = e.HpLost > 0 || e.Died;
  if (hurt) _streak = 0;

  if (Objective* floor = Find(HpFloor); floor && e.MaxHp > 0) {
    double percent = Percent(e.HpAfter, e.MaxHp);
    // Progress only falls, so healing doesn't raise it again. It is set before Fail, after which
    // it could no longer change.
    if (percent < floor->Current) SetProgress(*floor, std::max(0, FloorToInt(percent)));
    // Compares the unrounded share: with a target of 50, exactly 50 percent holds and 49.9 fails.
    if (e.Died || percent < floor->Pick.Target) Fail(*floor);
  }

  if (e.HpLost > 0) _hpLost += e.HpLost;
  // The health at the start stays the measure, so a later change of the maximum doesn't shift the
  // budget.
  double whole = _maxHpAtStart > 0 ? _maxHpAtStart : e.MaxHp;
  if (Objective* budget = Find(DamageBudget); budget && e.HpLost > 0 && whole > 0) {
    double percent = Percent(_hpLost, whole);
    // Rounds up so that the number shown agrees with a failure: at a target of 12, a loss of 12.5
    // percent shows 13.
    SetProgress(*budget, CeilToInt(percent));
    if (percent > budget->Pick.Target) Fail(*budget);
  }

  if (hurt && e.Source == DamageSourceClass::Trap && !e.ByEndChallenge) Fail(NoTrapDamage);
}

void ObjectiveRun::OnPotionUsed(const PotionUsed&) { Fail(NoPotions); }

void ObjectiveRun::OnPlayerBlocked(const PlayerBlocked& e) { _lastBlockTime = e.Time; }

void ObjectiveRun::OnTrapTriggered(const TrapTriggered& e) {
  if (e.ByPlayer && !e.IsEndChallenge) Fail(NoPlates);
}

void ObjectiveRun::OnBlockEntered(const BlockEntered& e) {
  const Guid& block = e.BlockGuid;
  if (!block) return;
  // The exit clears the stage and returns, so it never counts as an entered room.
  if (block == _context.ExitBlockGuid) {
    Clear(e.Time);
    return;
  }

  auto isIn = [&](const std::optional<Guids>& blocks) { return blocks && blocks->contains(block); };
  bool secret = isIn(_context.SecretBlockGuids);
  // A list of counted blocks decides alone, even about secret ones. Without it, all but the secret
  // blocks count.
  if (_context.CountedBlockGuids ? isIn(_context.CountedBlockGuids) : !secret)
    CountNew(_enteredBlocks, block, {AllRooms});
  if (isIn(_context.SideChamberGuids)) CountNew(_enteredSideChambers, block, {SideChambers});
  if (secret) SetProgress(HiddenRoom, 1);
}

void ObjectiveRun::OnChestOpened(const ChestOpened& e) {
  if (!_context.ChestGuids || _context.ChestGuids->contains(e.ChestGuid))
    CountNew(_openedChests, e.ChestGuid, {OpenChests});
  if (e.Kind == ChestKind::Vault) SetProgress(Vault, 1);
}

void ObjectiveRun::OnPickupCollected(const PickupCollected& e) {
  if (e.Kind == "relic") CountNew(_relics, e.PickupGuid, {Relics});
}

void ObjectiveRun::OnDestructibleBroken(const DestructibleBroken& e) {
  if (e.Kind == DestructibleKind::Urn) CountNew(_brokenUrns, e.DestructibleGuid, {Urns});
  if (e.Kind == DestructibleKind::Mechanism) CountNew(_brokenMechanisms, e.DestructibleGuid, {Mechanisms});
}

void ObjectiveRun::OnShrineActivated(const ShrineActivated& e) {
  // Both kinds share one set, as the shrine's own sort isn't checked here.
  CountNew(_litShrines, e.ShrineGuid, {Braziers, Obelisks});
}

void ObjectiveRun::OnInscriptionRead(const InscriptionRead& e) {
  CountNew(_readInscriptions, e.InscriptionGuid, {Inscriptions});
}

void ObjectiveRun::OnSlotResolved(const SlotResolved& e) { ResolveSlot(e.SlotGuid); }

void ObjectiveRun::OnStageTimer(const StageTimer& e) {
  Objective* speed = Find(SpeedClear);
  // Once the stage is cleared, the timer must not change the time that Clear has set.
  if (!speed || _cleared) return;
  SetProgress(*speed, FloorToInt(e.ElapsedSeconds));
  if (e.ElapsedSeconds > speed->Pick.Target) Fail(*speed);
}

void ObjectiveRun::OnClearReached(const ClearReached& e) { Clear(e.Time); }

void ObjectiveRun::OnRunEnded(const RunEnded&) { _over = true; }

void ObjectiveRun::Clear(double time) {
  if (_over || std::exchange(_cleared, true)) return;
  for (Objective& objective : _slots) {
    const PickedObjective& pick = objective.Pick;
    if (pick.Kind == OpenLastDoor) {
      SetProgress(objective, 1);
      Win(objective);
    } else if (pick.WinsAt == WinMoment::AtClear) {
      // Taken from the event, since the last StageTimer may be older. With a target of 300,
      // exactly 300 seconds wins, while 300.5 shows 300 and fails.
      double seconds = time - _startTime;
      if (pick.Kind == SpeedClear) SetProgress(objective, FloorToInt(seconds));
      if (pick.Kind == SpeedClear && seconds > pick.Target)
        Fail(objective);
      else
        Win(objective);
    }
  }
}
