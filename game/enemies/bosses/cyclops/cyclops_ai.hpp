// Brontes, the cyclops of the mountain pass: he stamps, clubs and sweeps, the wilder the more he is hurt, and now and
// then he screams.
#pragma once
#include "game/enemies/bosses/heavy_boss.hpp"
#include "game/enemies/monsters/fliers/scream_attack.hpp"

class CyclopsAi : public HeavyBoss, public IDamager {
 public:
  CyclopsAi() : HeavyBoss("hit-cyclops") {}

  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

  void SetUpStates(StateMachine& stateMachine) override;
  float AttackReach() const override { return std::max({_attackRange, _attackRangeNear, _attackRangeMid}); }
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  class State_Attack;

  void Scream() override;
  void Collapse(const DamageTakenEventArgs& death) override;

  float _attackRangeNear = 1.5f, _attackRangeMid = 3;  // below his attack range they part the attacks
  ScreamAttack _scream{this};
  std::vector<Ref<SceneObject>> _disableOnDeath;
};
