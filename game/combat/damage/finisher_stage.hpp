// One of the blows of a finisher, and its share of the victim's health.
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

  // Finds the stage among the hit events of the clip. Without a clip, the blow counts as the last one.
  static FinisherStage Of(const AnimationEvent& hit, int countedHits);
  static FinisherStage Of(std::span<const AnimationEvent> events, float hitTime);

  static bool IsLethal(bool silent, int estimatedDamage, int health) { return silent || estimatedDamage >= health; }
  static int StabDamage(int health, float share);  // never kills
  int HealthLeft(int health, float share) const;
  float ShareOfStrike(float share) const;  // the shares of all stages add up to 1

  friend bool operator==(const FinisherStage&, const FinisherStage&) = default;
};
