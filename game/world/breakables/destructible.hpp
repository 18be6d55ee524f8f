// A prop with health. Hits, hard falls and the elements damage it, and when its health is gone, a broken prop replaces
// it.
#pragma once
#include <array>

#include "game/combat/damage/target_traits.hpp"
#include "game/combat/statuses/elemental_compatible_implementation.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/ranged_float.hpp"
#include "game/props/water_object.hpp"

class RigidBody;

// It saves nothing. When its scene is reloaded, the prop is whole again, unless it has an ObjectSpawner or was broken
// earlier in the same run of a dungeon.
class Destructible : public ElementalCompatibleImplementation,
                     public IWaterObject,
                     public IMeleeHitCallback,
                     public ICarriesProjectiles {
 public:
  std::array<ADot*, 6> AllDots();

  void OnHit(MeleeWeapon&, const HitPointInfo& hitPoint) override { ShowHit(hitPoint.Point, &hitPoint); }
  void OnCreated() override;
  void OnCollisionEnter(const Collision& collision) override;
  void Describe(Fields& f) override;

 private:
  void ShowHit(Vec3 soundAt, const HitPointInfo* hitPoint) const;
  void Break();
  void DropGold() const;

  Ptr<AudioEffect> _sfx, _collisionSfx, _hitSfx;
  Ptr<Template> _destroyedTemplate, _hitVfxTemplate;
  bool _dropGold = true;
};

// The broken prop, whose pieces fly apart and vanish.
class DestructibleShards : public Component {
 public:
  void SetCollisions(bool enabled);  // of the pieces with one another

  void OnFirstFrame() override { Burst().Detach(); }
  void Describe(Fields& f) override;

 private:
  Task<> Burst();

  std::vector<Ref<RigidBody>> _bodies;
  Ref<Transform> _center;
  RangedFloat _force, _torque, _lifetime;
  std::optional<float> _tempSelfCollisionDisable;  // seconds
};
