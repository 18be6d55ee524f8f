// Thorny growth that bars a way. It pricks the hero when he touches it, and only fire removes it.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/hero/attacker_marks.hpp"
#include "game/player/movement/mover_extensions.hpp"
#include "game/world/breakables/burnable.hpp"

class Vines : public Burnable, public IDamager, public ICharacterControllerCollide, public IHurtsWithoutBlow {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void Collide(const ControllerHit& hit) override;
  void OnCollisionEnter(const Collision& collision) override;
  void Describe(Fields& f) override;

 private:
  void ProcessCollision(SceneObject& other);
  Task<> Prick(Health& health);

  std::vector<DamagePair> _damage{{.Type = DamageType::Pierce, .Value = 25}};
  std::vector<Ref<Health>> _hits;  // hurt within the last second
};
