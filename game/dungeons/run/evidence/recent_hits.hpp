// What traps and the hero did lately to whom. It has the last word on a death whose killing blow says nothing, because
// whoever dealt it has gone.
#pragma once
#include <optional>

#include "game/combat/health/health_base.hpp"

class DungeonTrapMarker;

namespace DungeonRunEvents {
inline constexpr double TrapExposureSeconds = 12;  // so long a hit counts as recent

struct RecentHit {
  double Time = 0;
  bool ByEndChallenge = false;  // its trap belongs to the stage's last trial
};

void NoteTrapHit(HealthBase& target, Ref<const DungeonTrapMarker> marker);  // by whoever lets a trap hurt somebody
void NotePlayerHit(HealthBase& target);

std::optional<RecentHit> WasRecentlyHitByTrap(Ref<HealthBase> target);
std::optional<RecentHit> WasRecentlyHitByPlayer(Ref<HealthBase> target);

void ForgetHitsOf(Ref<HealthBase> target);
void ForgetAllHits();
}  // namespace DungeonRunEvents
