// Remembers who was hit lately by traps and by the hero. This decides who caused a death if whoever dealt the killing
// blow is gone.
#pragma once
#include <optional>

#include "game/combat/health/health_base.hpp"

class DungeonTrapMarker;

namespace DungeonRunEvents {
inline constexpr double TrapExposureSeconds = 12;  // for which a hit counts as recent

struct RecentHit {
  double Time = 0;
  bool ByEndChallenge = false;  // its trap belongs to the stage's last trial
};

void NoteTrapHit(HealthBase& target, Ref<const DungeonTrapMarker> marker);  // call it when a trap hurts somebody
void NotePlayerHit(HealthBase& target);

std::optional<RecentHit> WasRecentlyHitByTrap(Ref<HealthBase> target);
std::optional<RecentHit> WasRecentlyHitByPlayer(Ref<HealthBase> target);

void ForgetHitsOf(Ref<HealthBase> target);
void ForgetAllHits();
}  // namespace DungeonRunEvents
