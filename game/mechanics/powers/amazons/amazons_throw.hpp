// The sagarides of the Amazons: if no enemy is within reach, a heavy blow throws the axe at one farther away.
#pragma once
#include "engine/render/material.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"
#include "game/player/animation/hero_animation_preload.hpp"

struct ThrownAxeTag {};  // on all hits of a thrown axe

class UM_AmazonSagarides_AmazonsThrow : public WeaponPower<class ThrowTracker>, public IHandsInReach {
 public:
  static constexpr Name TooltipKey = "sagarides-amazons-throw", PopupTextKey = "sagarides-amazons-throw-popup";

  // Distances are in metres, times in seconds.
  float ThrowRange = 10;
  float Reach = 2.5f;   // an enemy nearer than this prevents the throw
  float MaxSlope = 25;  // in degrees
  float DamageShare = 1;
  float AwayTime = 2;         // for which the hand stays empty
  float LandedLifetime = 10;  // from the throw until the axe is destroyed, at most; 0: as for any projectile
  float ReleaseHeight = 1.5f;
  float CheckInterval = 0.1f;

  AssetRef<Template> Projectile;
  float Speed = 20, SpinSpeed = 900;  // metres and degrees a second
  float BounceSpeedScale = 0.12f, BounceSpinScale = 0.3f, BounceHop = 2;
  Vec3 BladeSide = Vec3::Forward;  // where the edge is, in the space of the model
  float BladeBite = 0.06f;         // how deep the edge goes in; in a body it stops this far from the bone

  Name ReleaseEvent = "throw", FallbackReleaseEvent = "hit";
  Name ThrowAnimation = "AmazonsThrow-Overhead-R", ThrowAnimationLeft = "AmazonsThrow-Overhead-L";
  AssetRef<AudioEffect> ThrowSfx;

  Ptr<Material> RingMaterial;  // null: no ring shows that the hero can throw
  Color RingColor{1, 0.95f, 0.85f, 0.35f};
  float RingWidth = 0.3f, RingFade = 0.2f;

  Name ThrowAnimationOf(WeaponData::Hand hand) const {
    return hand == WeaponData::Hand::Left ? ThrowAnimationLeft : ThrowAnimation;
  }

  // Whom the hero can throw at (throw_targets.cpp).
  bool AnyEnemyInReach(const Player& hero) const;
  bool CanAimAt(const Player& hero, Ref<AI> enemy) const;
  Ref<AI> TargetOf(const Player& hero) const;  // his target or the nearest enemy that he can throw at; null if none
  bool IsWithinSlope(Vec3 from, Vec3 to) const;
  bool HasFlightLine(const Player& hero, const AI& enemy) const;
  static Vec3 AimPoint(const AI& enemy);

  static std::vector<DamagePair> DamageOf(std::span<const DamagePair> damages, float heavyScale, float share);

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  std::vector<Name> HeroAnimationStates() const override { return {ThrowAnimation, ThrowAnimationLeft}; }
  std::vector<PlayerHands> ReachableHands(const PlayerHands& hands) const override;
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(ThrowRange), Number(AwayTime), Number(Reach))};
  }
  void Describe(Fields& f) override;
};
