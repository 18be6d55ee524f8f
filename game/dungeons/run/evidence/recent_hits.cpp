/*
 * Keeps the latest trap hit and the latest player hit of each target in two maps, keyed by its
 * health. The maps are written only during a run, and a newer hit replaces the older one. Entries
 * aren't removed when they grow old but ignored by RecentIn, so they stay until ForgetHitsOf or
 * ForgetAllHits is called.
 */
#include "game/dungeons/run/evidence/recent_hits.hpp"

#include "engine/core/start_up.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"

namespace {
using HitsByTarget = std::unordered_map<Ref<HealthBase>, DungeonRunEvents::RecentHit>;
HitsByTarget trapHits, playerHits;

std::optional<DungeonRunEvents::RecentHit> RecentIn(const HitsByTarget& hits, Ref<HealthBase> target) {
  const auto found = target ? hits.find(target) : hits.end();
  if (found == hits.end()) return std::nullopt;
  // The limit is included: a hit at 100 s counts up to 112 s.
  const bool isRecent = Time::Now() - found->second.Time <= DungeonRunEvents::TrapExposureSeconds;
  return isRecent ? std::optional(found->second) : std::nullopt;
}
}  // namespace

START_UP(ResetStatics, &DungeonRunEvents::ForgetAllHits);

namespace DungeonRunEvents {
void NoteTrapHit(HealthBase& target, Ref<const DungeonTrapMarker> marker) {
  // Without a marker the hit still counts, but not for the last trial.
  if (DungeonHooks::IsRunActive()) trapHits[&target] = {Time::Now(), marker && marker->IsEndChallenge()};
}
void NotePlayerHit(HealthBase& target) {
  if (DungeonHooks::IsRunActive()) playerHits[&target] = {Time::Now()};
}

std::optional<RecentHit> WasRecentlyHitByTrap(Ref<HealthBase> target) { return RecentIn(trapHits, target); }
std::optional<RecentHit> WasRecentlyHitByPlayer(Ref<HealthBase> target) { return RecentIn(playerHits, target); }

void ForgetHitsOf(Ref<HealthBase> target) {
  trapHits.erase(target);
  playerHits.erase(target);
}
void ForgetAllHits() {
  trapHits.clear();
  playerHits.clear();
}
}  // namespace DungeonRunEvents
