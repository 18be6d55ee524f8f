// Weapons that shoot projectiles: bows, staffs and wands.
#pragma once
#include <optional>
#include <vector>

#include "engine/math/bounds.hpp"
#include "game/combat/weapons/weapon.hpp"

class AudioEffect;
class Projectile;

struct ShootingProjectileEventArgs {
  Ref<::Projectile> Projectile;
};

class RangedWeapon : public Weapon {
 public:
  static constexpr float PointBlankRange = 2;  // metres; nearer targets of the hero and his allies are hit at once

  Event<ShootingProjectileEventArgs> Shooting;  // before the launch: damage and tags may still be changed
  Event<ShootingProjectileEventArgs> Shot;
  // Sets the handler of shots. There is only one: a new one replaces it.
  void OnShot(Callback<void(ShootingProjectileEventArgs)> handler) { _onShot = std::move(handler); }

  void Initialize(Ref<EquipmentData> data, SceneObject& character, IEquipmentSlot* slot) override;

  void Shoot(Vec3 target);            // straight at it
  void Shoot(Ref<Transform> target);  // at the target's body, with the owner's accuracy; does nothing if it is null
  void Shoot();                       // the same at the owner's target, or roughly ahead if there is none

  Ref<Projectile> ProjectileTemplate() const { return _projectileTemplate; }
  void SetProjectileTemplate(Ref<Projectile> projectile) { _projectileTemplate = projectile; }
  Ref<Transform> SpawnPoint() const { return _spawnPoint; }
  Ref<Projectile> NockedProjectile() const { return _projectile; }
  bool IsAlly() const;  // held by an AI on the hero's side

  // For callers that launch projectiles themselves.
  void InitializeProjectile(Projectile& projectile);
  static void InitializeProjectile(Projectile& projectile, Ref<WeaponData> data, Ref<SceneObject> owner,
                                   Ref<Weapon> weapon, IEquipmentSlot* slot, bool forPlayer);
  static std::vector<DamagePair> ProjectileDamage(const WeaponData& data, IEquipmentSlot* slot);  // the physical part
  static LayerMask GetLayers(bool forPlayer);  // what a side's shots hit: monsters hit one another too
  static LayerMask GetFoeLayers(bool forPlayer);

  // Aiming (ranged_weapon_aim.cpp).
  static Vec3 GetDirection(SceneObject& owner, const Transform& spawnPoint, Ref<Transform> target, float heightOffset,
                           float heightSize);
  // Where the hero shoots without a target: ahead of his chest, or in the direction from his feet to the point under
  // the mouse. Nullopt for a hero with a target, and for other owners.
  static std::optional<Vec3> AimedByHand(const SceneObject& owner);
  static Bounds AimBox(const Bounds& body, float heightOffset, float heightSize);
  static Ref<Collider> FindHittableCollider(const Transform& target);
  static bool IsHittable(Ref<Collider> collider);

  void Describe(Fields& f) override;

 protected:
  virtual void InternalShootDirection(Vec3 direction, Ref<Transform> desiredTarget,
                                      std::optional<Vec3> desiredTargetPosition);
  void SpawnProjectile();  // nocks a projectile, unless one is nocked already

 private:
  void ShootAimed(Ref<Transform> target);
  Ref<Transform> OwnersTarget() const;
  Ref<Collider> PointBlankTarget() const;

  Ref<Projectile> _projectileTemplate;
  Ref<Transform> _spawnPoint;
  float _projectileSpeed = 30;
  std::optional<float> _projectileGravityScale = 0.2f;
  Ptr<AudioEffect> _release;

  Ref<Projectile> _projectile;
  Ref<Collider> _pointBlank;  // the target that is hit at once; null between shots
  bool _forPlayer = false;
  Callback<void(ShootingProjectileEventArgs)> _onShot;
};

// Shoots balls of the first element that it deals.
class RangedWeapon_Staff : public RangedWeapon {
 public:
  void ReinitializeDamages() override;

 private:
  Task<> ChooseProjectile();
  int _projectileRequest = 0;
};
