// Arrows and spears stay in what they hit, or bounce off and fall.
#pragma once
#include <span>

#include "game/combat/projectiles/extensions/projectile_extension.hpp"
#include "game/core/activation_stack.hpp"

class ProjEx_Stuckable : public ProjectileExtension {
 public:
  ActivationStack StackableDisabler;  // while active, the projectile neither sticks nor bounces off
  bool SticksByItself = true;         // false: a mechanic decides whether it sticks
  bool IsStuck = false;

  void PlayStuck(Vec3 point, bool inFlesh, Ref<Health> flesh = nullptr) const;
  void PlayRepel(Vec3 point) const;
  static bool SticksInGround(Ref<Collider> collider);
  static bool SticksIn(const CharacterBase& character);
  static bool BleedsWhenStuck(const CharacterBase& character);

  void Describe(Fields& f) override;

 private:
  void OnHit(const HitInfo& hit) override;

  Ptr<AudioEffect> _healthStuckSfx, _envStuckSfx, _envRepelSfx;
  Ptr<Template> _healthStuckVfx, _envStuckVfx, _envRepelVfx;
};

// Makes a projectile that is stuck follow a limb or a cloth.
namespace ProjectileBoneStick {
Ref<Transform> ClosestBone(std::span<const Ref<Transform>> bones, Vec3 point);
Vec3 ClosestPointOnBone(const Transform& bone, Vec3 point);  // between the bone and its first child
void Stick(Projectile& projectile, Transform& bone, Transform& owner, bool trackAfterCloth);
}  // namespace ProjectileBoneStick
