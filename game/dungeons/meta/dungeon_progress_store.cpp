/*
 * Stars, claimed tiers, records, visits and notices live in the dungeon's DungeonMeta entry, while
 * completed stages live in the separate Dungeons table. Each call finds its entry anew through
 * _progress and _dungeon, so nothing read here is kept between calls. Stage getters look entries
 * up without indexing and answer with an empty value when there is none; the setters avoid making
 * entries that would merely say "nothing".
 */
#include "game/dungeons/meta/dungeon_progress_store.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
// The letters keep the numbers apart: floor 1 with tier 12 gives F1T12, floor 11 with tier 2 gives
// F11T2.
std::string TierKey(int floor, int tierIndex) { return fmt::format("F{}T{}", floor, tierIndex); }
// A missing day is stored as 0, which the readers pass to TryFromKey.
int KeyOfDay(std::optional<DungeonDate> day) { return day ? day->Key() : 0; }
// Drops bits outside StarMask::All, so a damaged number in the save can't yield unknown stars.
StarMask StoredStars(int stars) { return StarMask(stars) & StarMask::All; }
}  // namespace

Progress& DungeonProgressStore::CurrentProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

std::optional<int> DungeonProgressStore::CycleId() const {
  const DungeonMeta& meta = Meta();
  // HasCycle tells "no cycle yet" apart from a stored cycle whose number happens to be 0.
  return meta.HasCycle ? std::optional(meta.CycleId.Value()) : std::nullopt;
}

void DungeonProgressStore::SetCycleId(int cycleId) {
  Meta().CycleId = cycleId;
  Meta().HasCycle = true;
}

StarMask DungeonProgressStore::GetStars(StageKey stage) const {
  const DungeonMetaStage* stored = TryGetStage(stage);
  return stored ? StoredStars(stored->Stars) : StarMask::None;
}

void DungeonProgressStore::SetStars(StageKey stage, StarMask stars) {
  // An unchanged mask is neither written nor announced, so setting None on a stage that was never
  // stored leaves no entry behind.
  if (GetStars(stage) == stars) return;
  Meta().Stages[stage.ToString()].Stars = int(stars);
  _starsChanged(stage, stars);
}

bool DungeonProgressStore::IsTierClaimed(int floor, int tierIndex) const {
  const auto* tier = Meta().ClaimedTiers.TryGetItem(TierKey(floor, tierIndex));
  return tier && tier->State;
}

void DungeonProgressStore::SetTierClaimed(int floor, int tierIndex, bool claimed) {
  auto& tiers = Meta().ClaimedTiers;
  const std::string key = TierKey(floor, tierIndex);
  // Taking back a claim removes the entry instead of storing false, so the tier looks as if it had
  // never been claimed.
  if (claimed)
    tiers[key].State = true;
  else if (auto* tier = tiers.TryGetItem(key))
    tiers.Remove(*tier);
}

StageRecord DungeonProgressStore::GetRecord(StageKey stage) const {
  const DungeonMetaStage* stored = TryGetStage(stage);
  // An entry may exist for its stars alone, so its presence doesn't prove that there is a record.
  if (!stored || !stored->HasRecord) return {};
  return {stored->BestSeconds.Value(), StoredStars(stored->BestStars)};
}

void DungeonProgressStore::SetRecord(StageKey stage, const StageRecord& record) {
  // Clearing the record of a stage without an entry must not create one.
  if (!record.BestSeconds && !TryGetStage(stage)) return;
  DungeonMetaStage& stored = Meta().Stages[stage.ToString()];
  stored.HasRecord = record.BestSeconds.has_value();
  // Without a time 0 is stored, but HasRecord is false then, and GetRecord doesn't return the 0.
  stored.BestSeconds = float(record.BestSeconds.value_or(0));
  stored.BestStars = int(record.BestStars);
}

bool DungeonProgressStore::IsCompleted(StageKey stage) const {
  const Dungeon* dungeon = _progress().Dungeons.TryGetItem(_dungeon);
  const DungeonLevel* level = dungeon ? dungeon->TryGetItem(std::to_string(stage.Floor)) : nullptr;
  const DungeonStage* stored = level ? level->TryGetItem(std::to_string(stage.Stage)) : nullptr;
  return stored && stored->IsCompleted;
}

void DungeonProgressStore::SetCompleted(StageKey stage, bool completed) {
  // Writing false is skipped unless the stage is completed now, since indexing would add needless
  // levels to the save.
  if (completed || IsCompleted(stage)) _progress().Dungeons[_dungeon][stage.Floor][stage.Stage].IsCompleted = completed;
}

std::optional<DungeonDate> DungeonProgressStore::LastVisit() const { return DungeonDate::TryFromKey(Meta().LastVisit); }

void DungeonProgressStore::SetLastVisit(std::optional<DungeonDate> day) { Meta().LastVisit = KeyOfDay(day); }

std::optional<NewWeekNotice> DungeonProgressStore::NewWeekNotice() const {
  const DungeonNewWeekNotice& stored = Meta().NewWeek;
  if (!stored.Pending) return std::nullopt;
  return ::NewWeekNotice(stored.CycleId, stored.Stars, DungeonDate::TryFromKey(stored.LastVisit));
}

void DungeonProgressStore::SetNewWeekNotice(const std::optional<::NewWeekNotice>& notice) {
  DungeonNewWeekNotice& stored = Meta().NewWeek;
  // Clearing lowers Pending before the fields are reset to those of a default notice. Setting
  // raises it last, after the fields are filled, so whoever reacts to it rising finds them
  // complete.
  if (!notice) stored.Pending = false;
  const auto told = notice.value_or(::NewWeekNotice());
  stored.CycleId = told.OldCycleId;
  stored.Stars = told.OldStars;
  stored.LastVisit = KeyOfDay(told.LastVisit);
  if (notice) stored.Pending = true;
}
