// A turret that wakes when the hero comes near, and then sweeps the room with bolts of its element.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/assets/template.hpp"
#include "engine/math/color.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/logic/rooms/turret_plan.hpp"

class IWeaponElementalDamage;
class ParticleSystem;
class Renderer;

// It aims at nobody: where its head turns is rolled. Once destroyed, it stays so until the run ends.
class DungeonTurret : public Component,
                      public IDungeonBlockInitializable,
                      public IProjectileHitValidationSource,
                      public IBakedPiece {
 public:
  struct ElementBolt {
    DungeonElement Element = DungeonElement::None;
    AssetRef<::Template> Template;
    Color Glow = Color::White;
    float FlySpeed = 7;  // metres a second
    void Describe(Fields& f);
  };

  const TurretPlan& Plan() const { return _plan; }
  DungeonElement Element() const { return _plan.Element; }
  bool IsDestroyed() const { return _isDestroyed; }
  bool IsAwake() const { return _isAwake; }
  int Volleys() const { return _firstVolley + _fired; }  // all that it has fired

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Initialize(const PlacedDungeonBlock& placed) override;
  bool ValidateHit(Projectile& projectile, const CastHit& hit) override;  // its own bolts pass through it

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  int Scaled(int value) const;  // by the floor
  void TakeElement();
  void SetGlowColor(Color color) const;
  void SetGlow(bool isOn) const;
  void SetHeadYaw(double yaw) const;

  bool IsHeroNear() const;
  void Wake();
  void Sleep();
  void FollowCycle(double secondsAwake);
  void Charge() const;
  void OnDeath();

  // Its bolts (dungeon_turret_bolts.cpp).
  void Fire();
  void Shoot(const ::Template& bolt, const Transform& spout, Vec3 way);
  static Task<> Expire(Projectile& bolt, float seconds);
  void OnShotHit(Projectile& bolt, const HitInfo& hit) const;

  Guid _guid;
  Ref<Health> _health;
  Ref<Transform> _head;
  std::vector<Ref<Transform>> _spouts;  // each fires straight ahead
  Ref<SceneObject> _intact;
  std::vector<Ref<Renderer>> _glows;
  std::vector<ElementBolt> _bolts;
  float _wakeRadius = 11, _range = 14;
  // The values before Scaled() fits them to the floor.
  int _hitPoints = 90, _physicalDamage = 45, _elementSingle = 10, _elementPerSecond = 5;
  int _elementSeconds = 4;  // not scaled
  Ptr<AudioEffect> _spinSfx, _chargeSfx, _fireSfx, _brokenSfx;
  Ref<ParticleSystem> _warningIndicator;

  TurretPlan _plan;
  PlacedDungeonBlock _placed;
  Guid _stateGuid;
  double _scale = 1;
  AssetHandle<::Template> _shot;
  float _boltSpeed = 7;
  Ref<IWeaponElementalDamage> _damager;
  bool _isPlaced = false, _isDestroyed = false, _isAwake = false;

  double _wokeAt = 0, _restYaw = 0;
  int _firstVolley = 0;                    // volleys fired before it last woke
  int _fired = 0, _spun = 0, _warned = 0;  // since it last woke
};
