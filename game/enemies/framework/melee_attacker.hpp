// The volume in which a claw, a bite, a kick or a slam hits. A controller calls HitColliders at the moment of impact.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/damage/damager.hpp"

class AI;
class CharacterAnimator;
class IWeaponElementalDamage;

class MeleeAttacker : public Component, public IDamager {
 public:
  // Sphere and Explosion take their radius from the x scale of the hit area, Box its size from the whole scale.
  enum class Shape : uint8_t { LegacySphere, Sphere, Box, Explosion };
  struct HeavyStrike;
  using Colliders = std::span<const Ref<Collider>>;
  using HitSet = std::vector<Ref<SceneObject>>;  // whom one swing has hit already

  struct Strike {
    FunctionRef<bool(Colliders)> HitDelegate;  // replaces DefaultHitDelegate; returns whether it hit anything
    std::optional<LayerMask> TargetLayers;
    Any CustomData;  // a tag of this hit alone
    HitSet* Set = nullptr;
  };
  void HitColliders(const Strike& strike);
  void HitColliders() { HitColliders({}); }
  bool DefaultHitDelegate(Colliders overlapped, HitSet* set = nullptr);  // deals all Damages, once to each victim
  void DoSelfImpact() { StopForAMoment().Detach(); }

  std::vector<DamagePair> Damages;
  std::vector<Any> CustomData;            // tags that DefaultHitDelegate adds to every hit
  int AttackerId() const { return _id; }  // by which animation events choose among several attackers
  float HitRadius() const { return _hitRadius; }

  LayerMask TargetLayers() const;  // the owner's foes; in a frenzy his own side; without an AI, the monsters' foes
  void SetTargetLayers(std::optional<LayerMask> layers) { _overrideTargetLayers = layers; }
  LayerMask TargetLayersExplosion() const;
  Ref<AI> FrenziedOwner() const;
  static LayerMask OwnSideLayersOf(const AI& ai);

  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override;
  void SetOwner(Ref<SceneObject> owner) { _owner = owner; }  // for an attacker without a body, such as a spell's

  void Initialize();  // adds the elemental effects of its damages, once
  void OnFirstFrame() override { Initialize(); }
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<Collider>> Gather(const Transform& area, LayerMask layers) const;
  void Explode(const Transform& area, const Strike& strike);
  Task<> StopForAMoment();

  Ref<SceneObject> _owner;
  Ref<AI> _ai;
  Ref<CharacterAnimator> _animator;
  Shape _shape = Shape::LegacySphere;
  Ref<Transform> _hitArea;  // null: its own object
  float _hitRadius = 1;     // of the LegacySphere
  int _pushForce = 500;     // of the Explosion
  bool _heavyStrike = false;
  int _id = 0;

  Any _customData;  // of the hit in progress
  std::optional<LayerMask> _overrideTargetLayers;
  std::vector<Ref<IWeaponElementalDamage>> _elementalDamagers;
  bool _isInitialized = false;
};
