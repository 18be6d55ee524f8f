/*
 * Works out which blow of a finisher is landing and how much health it takes. Index and count come
 * from the clip's hit events, and the damage functions build on them.
 */
#include "game/combat/damage/finisher_stage.hpp"

#include "engine/animation/animation_clip.hpp"

FinisherStage FinisherStage::Of(const AnimationEvent& hit, int countedHits) {
  return hit.Clip ? Of(hit.Clip->Events, hit.Time) : FinisherStage{countedHits, countedHits + 1, false};
}

FinisherStage FinisherStage::Of(std::span<const AnimationEvent> events, float hitTime) {
  int hits = 0, earlier = 0;
  float lastKick = -Infinity, lastHit = -Infinity, hitBeforeLast = -Infinity;
  for (const AnimationEvent& event : events) {
    if (event.Text == KickEvent) lastKick = std::max(lastKick, event.Time);
    if (event.Text != HitEvent) continue;
    ++hits;
    if (event.Time < hitTime - SameTime) ++earlier;
    // Keeps the second latest hit, whatever the order of the events. Hits at 0.5, 1 and 1.5 give
    // 1, so a kick at 1.2 makes Kicks true.
    hitBeforeLast = std::max(hitBeforeLast, std::min(lastHit, event.Time));
    lastHit = std::max(lastHit, event.Time);
  }
  // Keeps Index below Count even if the blow comes after all hit events or there are none.
  return {earlier, std::max(hits, earlier + 1), lastKick > hitBeforeLast};
}

int FinisherStage::StabDamage(int health, float share) {
  // With 10 health and a share of 0.3, this takes 3. Below 2 health nothing can be taken without
  // killing, and the limits of the clamp would cross.
  return health < 2 ? 0 : std::clamp(RoundToInt(float(health) * share), 1, health - 1);
}

int FinisherStage::HealthLeft(int health, float share) const {
  if (!IsLast()) return health - StabDamage(health, share);
  // Before a closing kick the last blow leaves 1 health, or 0 if the victim has none.
  return Kicks ? std::min(health, 1) : 0;
}

float FinisherStage::ShareOfStrike(float share) const {
  // Each earlier blow takes its share of what is left, and the last takes the rest: a share of
  // 0.25 over three blows gives 0.25, 0.1875 and 0.5625.
  return std::pow(1 - share, float(Index)) * (IsLast() ? 1 : share);
}
