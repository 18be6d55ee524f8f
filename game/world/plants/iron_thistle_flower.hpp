// A flower on a springy stem. Only a sword cuts it; from other hits it swings back, and pricks the attacker unless the
// hit came from a projectile.
#pragma once
#include "game/audio/audio_effect.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/damage/damager.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_data.hpp"

class LineRenderer;

class IronThistleFlower : public Component, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Swing(Vec3 rest, float seconds);
  void OnHit(DamageValidationEventArgs& hit);
  void Cut();
  Task<> Bend(Vec3 towardsAttacker, Ref<Health> toPrick);
  void ShowBlow() const;

  Ref<LineRenderer> _lineRenderer;  // the stem
  Ref<Health> _health;
  Ref<Transform> _head;  // a child, which stays a stem's length away
  DamagePair _damage{DamageType::Pierce, 25};
  Ptr<Template> _cutVariantTemplate, _hitVfx;
  Ptr<ItemData> _dropResource;
  Ptr<AudioEffect> _hitSfx;
  float _stiffness = 50, _damping = 2, _mass = 1;
  float _hitForceMultiplier = 15;
  float _stemHeight = 2;
  float _bendCurve = 1.5f;  // the higher, the more of the bend lies near the head
  float _windStrength = 0.3f, _windSpeed = 1;

  Vec3 _currentVelocity;
  bool _scheduled = false;  // a blow waits for the next frame
  float _randomSeed = 0;
};
