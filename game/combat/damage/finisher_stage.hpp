// Which of a finisher's blows this is, and how the victim's life is shared out among them.
#pragma once
#include <span>

#include "engine/animation/animation_event.hpp"

struct FinisherStage {
  static constexpr Name HitEvent = "hit", KickEvent = "kick", FallEvent = "fall";
  static constexpr float SameTime = 0.0001f;

  int Index = 0, Count = 1;
  bool Kicks = false;  // the finisher ends with a kick

  bool IsLast() const { return Index >= Count - 1; }
  bool AwaitsFall() const { return IsLast() && Kicks; }

  static FinisherStage Of(const AnimationEvent& hit, int countedHits);  // by its clip; without one it is the last
  static FinisherStage Of(std::span<const AnimationEvent> events, float hitTime);

  static bool IsLethal(bool silent, int estimatedDamage, int health) { return silent || estimatedDamage >= health; }
  static int StabDamage(int health, float share);  // never kills
  int HealthLeft(int health, float share) const;
  float ShareOfStrike(float share) const;  // those of all stages add up to 1

  friend bool operator==(const FinisherStage&, const FinisherStage&) = default;
};
