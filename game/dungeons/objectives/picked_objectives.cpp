// How the objectives of a floor are found: in memory, in what this device has stored, or by planning the whole dungeon.
#include "engine/core/task_groups.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/logic/plan/objective_picker.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/objectives/dungeon_objectives_cache.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"

DungeonDate DungeonObjectivesService::Today() { return DungeonPlans::CurrentDate(); }

// Tries the cheapest source first. Whatever is loaded or planned goes through Keep, so later calls
// for the same date stop at the first FindFloor.
Task<DungeonObjectivesService::FloorObjectives> DungeonObjectivesService::GetFloorAsync(Ref<DungeonSettings> dungeon,
                                                                                        int floor, CancelToken token) {
  // Read once, so that memory, storage and plan all use the same date even if the cycle changes
  // during a wait.
  const DungeonDate date = Today();
  if (const auto* known = FindFloor(dungeon, date, floor)) co_return *known;
  const auto pool = dungeon ? dungeon->Objectives : nullptr;
  const Ref<IDungeonPlans> plans = DungeonServices::Plans;
  if (!pool || !plans) co_return {};

  const std::string guid = dungeon->Guid.ToDigits();
  // While the hash is unknown, stored picks are returned without waiting and checked in the
  // background. If they prove outdated, VerifyAsync raises FloorsInvalidated. Once the hash is
  // known, TryLoad below can compare it directly.
  if (KnownHash(dungeon).empty())
    if (auto stored = DungeonObjectivesCache::TryLoadUnverified(guid, date, floor)) {
      // This has to be a copy: VerifyAsync may erase the kept floor before it is returned.
      const FloorObjectives objectives = Keep(dungeon, date, floor, std::move(stored->Objectives));
      VerifyAsync(dungeon, pool, date, stored->Hash).Detach();
      co_return objectives;
    }

  // The token isn't passed on to the hashing, only to the wait for it. A computed hash is kept for
  // later requests.
  const Task<std::string> hashing = ContentHashAsync(dungeon, pool);
  co_await OrCancelled(WithoutResult(hashing), token);
  const std::string hash = hashing.Result();
  if (const auto* known = FindFloor(dungeon, date, floor)) co_return *known;  // found by another request meanwhile
  // The hash is empty if it couldn't be computed. Then the floor is planned and kept in memory
  // only, as Save ignores an empty hash.
  if (auto stored = DungeonObjectivesCache::TryLoad(guid, date, hash, floor); stored && !hash.empty())
    co_return Keep(dungeon, date, floor, *std::move(stored));

  const auto day = co_await plans->GetDayPlanAsync(dungeon, date, token);
  const FloorPlan* planned = day ? day->GetFloor(floor) : nullptr;
  // The empty result isn't kept, so the next call tries again.
  if (!planned || planned->Stages.empty()) co_return {};
  // A reference is enough here, because nothing is awaited between keeping the floor and returning
  // a copy of it.
  const FloorObjectives& picked =
      Keep(dungeon, date, floor, ObjectivePicker::PickFloor(floor, planned->Stages, pool->Pool()));
  DungeonObjectivesCache::Save(guid, date, hash, floor, picked);
  co_return picked;
}

bool DungeonObjectivesService::HasCachedFloor(Ref<DungeonSettings> dungeon, int floor) const {
  if (!dungeon) return false;
  if (FindFloor(dungeon, Today(), floor)) return true;
  const auto storedHash = DungeonObjectivesCache::TryPeek(dungeon->Guid.ToDigits(), Today(), floor);
  const std::string hash = KnownHash(dungeon);
  // Follows GetFloorAsync: with no known hash any stored floor will do, otherwise the hashes must
  // match. A floor stored under "a" counts if the known hash is empty or "a", but not if it is
  // "b".
  return storedHash && (hash.empty() || hash == *storedHash);
}

Task<std::optional<StageObjectives>> DungeonObjectivesService::GetObjectivesAsync(Ref<DungeonSettings> dungeon,
                                                                                  StageKey stage, CancelToken token) {
  const FloorObjectives floor = co_await GetFloorAsync(dungeon, stage.Floor, token);
  // Stages count from 1, so a floor with three stages accepts 1 to 3. An empty floor gives nullopt
  // for every stage.
  if (stage.Stage < 1 || size_t(stage.Stage) > floor.size()) co_return std::nullopt;
  co_return ApplyForced(floor[size_t(stage.StageIndex())]);
}

// Looks only in memory, so it can return nullopt for a floor that HasCachedFloor finds on the
// device.
std::optional<StageObjectives> DungeonObjectivesService::TryGetCached(Ref<DungeonSettings> dungeon,
                                                                      StageKey stage) const {
  const auto* floor = FindFloor(dungeon, Today(), stage.Floor);
  if (!floor || stage.Stage < 1 || size_t(stage.Stage) > floor->size()) return std::nullopt;
  return ApplyForced((*floor)[size_t(stage.StageIndex())]);
}

// What is in memory

const DungeonObjectivesService::FloorObjectives* DungeonObjectivesService::FindFloor(Ref<DungeonSettings> dungeon,
                                                                                     DungeonDate date,
                                                                                     int floor) const {
  // Find doesn't add an entry for an unknown dungeon. The returned pointer is good until the floor
  // is erased, so don't hold it across an await.
  const Known* known = dungeon ? _known.Find(dungeon) : nullptr;
  if (!known) return nullptr;
  const auto found = known->Floors.find({date.Key(), floor});
  return found == known->Floors.end() ? nullptr : &found->second;
}

const DungeonObjectivesService::FloorObjectives& DungeonObjectivesService::Keep(Ref<DungeonSettings> dungeon,
                                                                                DungeonDate date, int floor,
                                                                                FloorObjectives objectives) {
  // Creates the dungeon's entry if needed, with an empty hash. Floors can therefore be known
  // before the hash is.
  return _known[dungeon].Floors[{date.Key(), floor}] = std::move(objectives);
}

std::string DungeonObjectivesService::KnownHash(Ref<DungeonSettings> dungeon) const {
  const Known* known = _known.Find(dungeon);
  return known ? known->ContentHash : std::string();
}

Task<std::string> DungeonObjectivesService::ContentHashAsync(Ref<DungeonSettings> dungeon,
                                                             Ptr<DungeonObjectivePool> pool) {
  if (std::string known = KnownHash(dungeon); !known.empty()) co_return known;
  const auto plans = DungeonServices::Plans.As<DungeonPlans>();
  const std::string planned = plans ? co_await plans->ContentHashAsync(dungeon) : std::string();
  // An empty hash isn't stored, so a later call computes it again.
  if (planned.empty()) co_return {};
  // Joins both hashes, so a change to either the plans' content or the pool gives a new one. For
  // example, "ab" and "cd" become "ab-cd".
  co_return _known[dungeon].ContentHash = planned + "-" + pool->ContentHash();
}

// Checks stored picks: rooms or objectives may have changed since they were stored, even within one game version.
Task<> DungeonObjectivesService::VerifyAsync(Ref<DungeonSettings> dungeon, Ptr<DungeonObjectivePool> pool,
                                             DungeonDate date, std::string storedHash) {
  const std::string hash = co_await ContentHashAsync(dungeon, pool);
  // Without a hash nothing can be proved outdated, so the picks stay.
  if (hash.empty() || hash == storedHash) co_return;
  // Drops all floors of this date, since those loaded earlier may come from the same stored entry.
  // It must happen before the event, or listeners that ask again would get the old floor from
  // memory. By now the hash is known, so GetFloorAsync no longer accepts unverified picks.
  std::erase_if(_known[dungeon].Floors, [&](const auto& floor) { return floor.first.first == date.Key(); });
  FloorsInvalidated.RaiseGuarded(dungeon);
}
