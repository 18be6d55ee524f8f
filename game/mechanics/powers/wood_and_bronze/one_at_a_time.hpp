// Wood and bronze: of ordinary melee enemies, only two at once dare to attack the hero. The others walk round him until
// it is their turn.
#pragma once
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class UM_WoodBronze_OneAtATime : public WeaponPower<class OneAtATimeTracker> {
 public:
  static constexpr Name TooltipKey = "woodbronze-one-at-a-time", PopupTextKey = "woodbronze-one-at-a-time-popup";
  static constexpr std::string_view RingKey = "ring:";
  static constexpr Helpless OutOfTheFight = Helpless::Petrified | Helpless::Frozen | Helpless::Terrified |
                                            Helpless::Lying | Helpless::Standing | Helpless::TimeStopped;

  int MaxAttackers = 2;
  float WaitRadiusMin = 3, WaitRadiusMax = 4;    // the ring on which the others wait
  float FallBackMargin = 1;                      // an enemy this far outside the ring has fallen back
  float IdleRelease = 6, OutOfReachRelease = 4;  // seconds without an attack, or out of reach, that end a turn
  float MeleeReach = 1.5f, ReachMargin = 1;
  float LeadAngle = 60;              // degrees along the ring from a waiting enemy to the point that it walks to
  float WalkTime = 2, FaceTime = 2;  // seconds; a waiting enemy does one after the other
  float FaceLead = 0.6f;             // metres from a waiting enemy to the point that it faces
  float ScanInterval = 0.2f;

  float FallBackDistance() const { return WaitRadiusMax + FallBackMargin; }
  bool IsOnTheRing(Vec3 hero, Vec3 enemy) const;
  Vec3 FacingSpot(Vec3 hero, Vec3 enemy) const;
  Vec3 RingPoint(Vec3 hero, Vec3 enemy, float direction) const;
  float ReachOf(const AI& enemy) const;
  static bool IsLimited(Ref<AI> enemy);

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(float(MaxAttackers)))};
  }
  void Describe(Fields& f) override;
};
