// The cyclopes Brontes and Steropes: they stamp, club and sweep, more wildly the more they are hurt, and now and then
// they scream.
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

  float _attackRangeNear = 1.5f, _attackRangeMid = 3;  // which attack he chooses depends on these
  ScreamAttack _scream{this};
  std::vector<Ref<SceneObject>> _disableOnDeath;
};
