// The apron that hangs from a shield, and catches arrows.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/combat/projectiles/hit_info.hpp"

class BoneCloth;
class HangDownAroundAxis;
class Shield;

class ShieldCloth : public Component, public IProjectileHitCallback {
 public:
  Ref<::Collider> Collider() const { return _collider; }

  void Hit(Projectile& projectile, const HitInfo& hit) override;
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<::Collider> _collider;
  Ref<HangDownAroundAxis> _hangDown;
  // OnFrame() reads its slot without a null check, so it must be set wherever _hangDown is.
  Ref<Shield> _shield;
  Ref<BoneCloth> _cloth;
  // Filled in OnCreated() from the cloth's roots; stays empty without a cloth.
  std::vector<Ref<Transform>> _bones;
};
