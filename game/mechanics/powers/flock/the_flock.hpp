// The flock: light blows send feathers into enemies, where they stay for a while, and a heavy one tears them out.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class AudioEffect;

class UM_FlockFeathers_TheFlock : public WeaponPower<class FlockTracker> {
 public:
  static constexpr Name TooltipKey = "flock-the-flock", PopupTextKey = "flock-the-flock-popup";

  int MaxFeathers = 6;                                   // in one enemy
  float StickDamageShare = 0.4f, RipDamageShare = 0.3f;  // of the blade's damage, for each feather
  float FeatherLifetime = 10;                            // seconds after the newest one; then all of them fall out
  float ThrowRadius = 8, RipRadius = 8;                  // metres from the struck enemy, and from the hero
  Ptr<Template> PipsTemplate;
  AssetRef<Template> RipVfx;
  float RipVfxLifetime = 3, RipVfxScale = 1;
  AssetRef<AudioEffect> RipSfx;

  // How the feathers move.
  Ptr<Template> FeatherTemplate;
  float FlightSpeed = 24, MinFlightTime = 0.06f, MaxFlightTime = 0.4f;
  float FlightArc = 0.08f;      // height of the arc for each metre of distance
  float OwnTargetRunUp = 0.7f;  // metres that a feather flies if it sticks in the struck enemy itself
  float BodyDepth = 0.55f;      // how far a feather sticks from the body's middle towards the thrower, in body radii
  float StickTilt = 25;         // degrees up or down, and to either side
  Vec2 RipThrow{1.1f, 1.5f};    // metres a second, back and up
  float RipFan = 40;            // degrees to either side
  float RipGravity = 6, RipAirTime = 2.5f;
  float LieTime = 1.5f, LieShrinkTime = 0.3f;
  float FallTime = 0.8f, FallGravity = 3;

  float FlightTimeOf(float distance) const {
    return std::clamp(distance / FlightSpeed, MinFlightTime, std::max(MinFlightTime, MaxFlightTime));
  }
  float RipShareOf(int feathers) const { return RipDamageShare * float(std::max(feathers, 0)); }
  static bool CanCatch(Ref<AI> enemy);  // false if frozen, petrified, time-stopped, in a finisher or still emerging

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override;
  void Describe(Fields& f) override;
};
