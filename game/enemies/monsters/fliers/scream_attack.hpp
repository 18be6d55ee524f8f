// A scream: particles that burst and hurt where they land.
#pragma once
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"

class AI;
class ParticleCollisionEventHandler;

// A member of the controller that screams: `ScreamAttack _scream{this};`.
class ScreamAttack : public Entity {
 public:
  using Entity::Entity;

  void Describe(Fields& f);
  void SetUp(AI& owner);  // detaches the effect, so that it doesn't turn with the body
  void AddStatuses();     // adds what inflicts its lasting damages, below the owner's object
  void Play();            // from the mouth, at where the target will be

 private:
  void Burst(Vec3 point);

  Ref<ParticleSystem> _vfx;
  Ref<ParticleCollisionEventHandler> _collision;
  Ptr<AudioEffect> _sfx;
  float _explosionRadius = 1;
  int _explosionPushForce = 50;
  std::vector<DamagePair> _damage;

  Ref<AI> _owner;
  Ref<Transform> _mount;
  Vec3 _placeOnMount;
  std::vector<DamagePair> _instantDamage;
  ElementalDamages::Components _statuses;
};
