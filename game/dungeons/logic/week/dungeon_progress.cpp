/*
 * Applies one dungeon's weekly rules to a store that checks nothing itself. Stars are counted per
 * stage and summed per floor, the sum is held against the bounty thresholds, and a claim is
 * written back as a flag. The object keeps no progress of its own. Reads of stars, tiers and
 * completed stages don't look at the stored cycle, so EnsureCycle has to run first when the week
 * may have changed.
 */
#include "game/dungeons/logic/week/dungeon_progress.hpp"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {
constexpr int Floors = StageKey::Floors, Stages = StageKey::StagesPerFloor;

bool IsFloor(int floor) { return floor >= 1 && floor <= Floors; }
}  // namespace

DungeonProgress::DungeonProgress(std::shared_ptr<IDungeonProgressStore> store,
                                 std::shared_ptr<const BountyTable> bounty)
    : _store(std::move(store)), _bounty(std::move(bounty)) {
  if (!_store) throw std::invalid_argument("store");
  if (!_bounty) throw std::invalid_argument("bounty");
}

StarMask DungeonProgress::Stars(StageKey stage) const {
  // An invalid stage never reaches the store, and bits other than the three stars are dropped.
  return stage.IsValid() ? _store->GetStars(stage) & StarMask::All : StarMask::None;
}

int DungeonProgress::FloorStars(int floor) const {
  int stars = 0;
  for (int stage = 1; stage <= Stages; ++stage) stars += Count(Stars({floor, stage}));
  return stars;
}

int DungeonProgress::TotalStars() const {
  int stars = 0;
  for (int floor = 1; floor <= Floors; ++floor) stars += FloorStars(floor);
  return stars;
}

bool DungeonProgress::IsTierInRange(int floor, int tierIndex) const {
  return IsFloor(floor) && tierIndex >= 0 && tierIndex < _bounty->TierCount();
}

TierState DungeonProgress::GetTierState(int floor, int tierIndex) const {
  if (!IsTierInRange(floor, tierIndex)) return TierState::Locked;
  // Tested before the stars, so a claimed tier stays collected even if the floor's stars no longer
  // reach its threshold.
  if (_store->IsTierClaimed(floor, tierIndex)) return TierState::Collected;
  return FloorStars(floor) >= _bounty->Thresholds[size_t(tierIndex)] ? TierState::ToCollect : TierState::Locked;
}

bool DungeonProgress::AllTiersCollected(int floor) const {
  // Also covers a table without thresholds: with no tier 0, the floor doesn't count as collected.
  if (!IsTierInRange(floor, 0)) return false;
  for (int tier = 0; tier < _bounty->TierCount(); ++tier)
    if (!_store->IsTierClaimed(floor, tier)) return false;
  return true;
}

std::optional<RewardBundle> DungeonProgress::TryClaimTier(int floor, int tierIndex) {
  // HasTier also checks the floor's own row of bundles, which GetTierState doesn't. Without it, a
  // tier missing from a short row would be marked as claimed before GetTier throws.
  if (!_bounty->HasTier(floor, tierIndex) || GetTierState(floor, tierIndex) != TierState::ToCollect)
    return std::nullopt;
  _store->SetTierClaimed(floor, tierIndex, true);
  return _bounty->GetTier(floor, tierIndex);
}

// Writes only the record; it calls neither SetStars nor SetCompleted.
bool DungeonProgress::SubmitClear(StageKey stage, double seconds, StarMask stars) {
  // NaN passes the test for negative numbers, so isfinite has to reject it along with infinity.
  // Zero seconds is accepted.
  if (!stage.IsValid() || seconds < 0 || !std::isfinite(seconds)) return false;

  StageRecord best{seconds, stars & StarMask::All}, old = _store->GetRecord(stage);
  if (old.BestSeconds) {
    // Time and stars are compared apart: after 60 s with 2 stars, a run of 50 s with 1 star is
    // stored as 50 s with 2 stars. Masks are never merged, and with equal counts the old one
    // stays.
    bool faster = seconds<*old.BestSeconds, moreStars = Count(stars)> Count(old.BestStars);
    if (!faster && !moreStars) return false;
    if (!faster) best.BestSeconds = old.BestSeconds;
    if (!moreStars) best.BestStars = old.BestStars;
  }
  _store->SetRecord(stage, best);
  return true;
}

StageRecord DungeonProgress::Record(StageKey stage) const {
  return stage.IsValid() ? _store->GetRecord(stage) : StageRecord{};
}

bool DungeonProgress::IsCompleted(StageKey stage) const { return stage.IsValid() && _store->IsCompleted(stage); }

bool DungeonProgress::MarkCompleted(StageKey stage) {
  if (!stage.IsValid() || _store->IsCompleted(stage)) return false;
  _store->SetCompleted(stage, true);
  return true;
}

bool DungeonProgress::IsUnlocked(StageKey stage, int lastStageOfPreviousFloor) const {
  if (!stage.IsValid()) return false;
  if (stage.Stage > 1) return IsCompleted({stage.Floor, stage.Stage - 1});
  // The previous floor's last stage is the caller's to name and matters only for the first stage
  // of a floor above 1.
  return stage.Floor == 1 || IsCompleted({stage.Floor - 1, lastStageOfPreviousFloor});
}

// At least 9, so that claims made when the ladder was longer are still seen.
int DungeonProgress::TiersToScan() const { return std::max(_bounty->TierCount(), 9); }

// Looks at stars, completed stages and claims. A best time alone doesn't count.
bool DungeonProgress::HasCycleProgress() const {
  for (int floor = 1; floor <= Floors; ++floor) {
    for (int stage = 1; stage <= Stages; ++stage)
      if (Stars({floor, stage}) != StarMask::None || IsCompleted({floor, stage})) return true;
    for (int tier = 0; tier < TiersToScan(); ++tier)
      if (_store->IsTierClaimed(floor, tier)) return true;
  }
  return false;
}

void DungeonProgress::ClearCycleProgress() {
  for (int floor = 1; floor <= Floors; ++floor) {
    for (int number = 1; number <= Stages; ++number) {
      StageKey stage{floor, number};
      // Reads the store directly, since Stars would hide stray bits that must be cleared too.
      // Values that are already at their default aren't written again.
      if (_store->GetStars(stage) != StarMask::None) _store->SetStars(stage, StarMask::None);
      if (_store->GetRecord(stage) != StageRecord{}) _store->SetRecord(stage, {});
      if (_store->IsCompleted(stage)) _store->SetCompleted(stage, false);
    }
    for (int tier = 0; tier < TiersToScan(); ++tier)
      if (_store->IsTierClaimed(floor, tier)) _store->SetTierClaimed(floor, tier, false);
  }
}

WeekLeftover DungeonProgress::Leftover() const {
  WeekLeftover::PerFloor stars{}, claimed{};
  for (int floor = 1; floor <= Floors; ++floor) {
    size_t at = size_t(floor - 1);
    stars[at] = FloorStars(floor);
    // One bit for each claimed tier: claims of tiers 0 and 2 give 1 | 4 = 5. Tiers from MaxTiers
    // on are left out.
    for (int tier = 0; tier < std::min(TiersToScan(), WeekLeftover::MaxTiers); ++tier)
      if (_store->IsTierClaimed(floor, tier)) claimed[at] |= 1 << tier;
  }
  return {_store->CycleId().value_or(0), stars, claimed};
}

bool DungeonProgress::EnsureCycle(int currentCycleId, const std::function<void(const WeekLeftover&)>& leftover) {
  std::optional<int> old = _store->CycleId();
  // An empty optional equals no number, so a store without a cycle goes on to the next test.
  if (old == currentCycleId) return false;
  if (!old) {  // the first call for this hero: what he reached while no day was known counts for this week
    _store->SetCycleId(currentCycleId);
    return false;
  }

  // A stored cycle later than the current one, as after a clock set back, is cleared without a
  // notice or leftover.
  if (*old < currentCycleId && HasCycleProgress()) {
    int stars = TotalStars();
    _store->SetNewWeekNotice(NewWeekNotice(*old, stars, _store->LastVisit()));
    // Must run before the progress is cleared and the new id is stored, because Leftover reads
    // both from the store.
    if (leftover && stars > 0) leftover(Leftover());
  }
  ClearCycleProgress();
  if (_store->LastVisit()) _store->SetLastVisit(std::nullopt);
  _store->SetCycleId(currentCycleId);
  return true;
}

void DungeonProgress::MarkVisit(DungeonDate today) {
  // An invalid day is ignored, and a day already stored isn't written again.
  if (today.IsValid() && _store->LastVisit() != today) _store->SetLastVisit(today);
}

WeekNotice DungeonProgress::PickWeekNotice(DungeonDate today, const CycleSettings& settings,
                                           bool weekFlippedWhileOpen) const {
  int cycle = CycleMath::CycleId(today, settings);
  std::optional<NewWeekNotice> pending = _store->NewWeekNotice();
  // Only the local copy is dropped. A notice about cycle 12 is held back while today is in cycle
  // 12 or earlier, and stays in the store.
  if (pending && pending->OldCycleId >= cycle) pending.reset();

  WeekNoticeKind kind = NewWeek::Pick(pending.has_value(), _store->WeekNoticeSeen(), weekFlippedWhileOpen);
  switch (kind) {
    case WeekNoticeKind::None: return {};
    case WeekNoticeKind::ThisWeek: return {kind, NewWeek::ThisWeek(today, settings)};
    case WeekNoticeKind::NewWeek: break;
  }
  // Pick can choose NewWeek without a pending notice; an empty last week then stands in for it.
  return {kind, NewWeek::Plan(pending.value_or(NewWeek::EmptyLastWeek(cycle)), today, settings, weekFlippedWhileOpen)};
}

// Removes the stored notice and sets the seen flag, the two stored values that PickWeekNotice
// passes to Pick.
void DungeonProgress::AcknowledgeWeekNotice() {
  if (_store->NewWeekNotice()) _store->SetNewWeekNotice(std::nullopt);
  if (!_store->WeekNoticeSeen()) _store->SetWeekNoticeSeen(true);
}
