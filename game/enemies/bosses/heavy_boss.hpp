// What the general and the cyclops share: each bears one great weapon, and strikes with it in chains of heavy blows.
#pragma once
#include "game/enemies/bosses/boss_controller.hpp"
#include "game/enemies/controller/combo_attack.hpp"

class HeavyBoss : public BossController {
 public:
  Ref<AI> Ai() const { return _ai; }
  bool TakeOn(Ref<SceneObject> foe);  // makes the foe his target; false if it is dead or null

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  explicit HeavyBoss(Name groundHit) : _groundHit(groundHit) {}

  void Steer(Vec3 direction) override;
  void ReactToHit(const DamageTakenEventArgs& hit) override;
  virtual bool IsUnflinching() const;  // while he is invulnerable, and while he attacks
  virtual void Scream() { Cry(_alert); }

  HeavyArms _arms;

 private:
  void OnAnimationEvent(const AnimationEvent& event);

  const Name _groundHit;  // the animation event of a blow that shakes the ground
  float _strafeRotationSpeed = 100;
  Ptr<AudioEffect> _damage2, _damage3, _footStepSfx, _hitGroundSfx;  // a hit plays the first two and the base's _damage
};
