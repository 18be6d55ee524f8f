// What bat and wasp share. An agent plans their path on the ground below; they follow it at the height of their target,
// and fly straight at it once they see it.
#pragma once
#include "game/enemies/controller/melee_states.hpp"
#include "game/enemies/framework/beast.hpp"
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/enemies/framework/enemy_rest.hpp"

class FlyingMonster : public EnemyController,
                      public IBlockableAttacker,
                      public ISpawnedInitializer,
                      public IFlier,
                      public IBeastKind {
 public:
  class State_Alert;
  class State_Chase;
  class State_Battle;
  class State_LeashReturn;

  static Vec3 TargetCenterPosition(const SceneObject& target);
  static Vec3 TargetCenterPredictedPosition(const SceneObject& target, float aheadTime);

  Ptr<AudioEffect> AlertSound() const override { return _alert; }
  void Blocked(DamageValidationEventArgs&) override { Stagger(); }

 protected:
  virtual void Fly() = 0;  // called in every frame, except while AI::MoverDisabler is active
  virtual void Stagger() = 0;

  bool IsReturning() const;
  std::optional<Vec3> NextCorner() const;  // of its path, a little above the ground; nullopt without a path
  Vec3 AimFrom(Vec3 corner) const;         // the target if it is in sight, otherwise the corner at the target's height

  void ReactToHit(const DamageTakenEventArgs& hit) override;

 private:
  bool MayNotice() const override { return !IsReturning(); }
  void GetAbout() override;
  void KeepAgentNear();
  bool Sees(const SceneObject& target, Vec3 point) const;
  bool ReactsTo(const DamageTakenEventArgs& hit) override { return IsFirstHurt(hit); }

  double _warpAgentAt = 0;
};

// Without a target it flies home.
class FlyingMonster::State_Alert : public EnemyController::State_Alert {
 public:
  StateBase* Update() override;
};

// A chase in which the enemy flies on even while it gets no nearer, instead of standing still.
class FlyingMonster::State_Chase : public EnemyController::State_Chase {
 public:
  using EnemyController::State_Chase::State_Chase;

 private:
  StateBase* StandBy() override { return Stay(_animation, _crossFade); }
};

// Measures the distance to the nearest point of the target's body, which it may hover over.
class FlyingMonster::State_Battle : public TimedBattle {
 public:
  using TimedBattle::TimedBattle;
  StateBase* Update() override;
  bool CanFightFromHere() const override;
};

class FlyingMonster::State_LeashReturn : public EnemyController::State_LeashReturn {
 public:
  explicit State_LeashReturn(float arrivalDistance);
  StateBase* Update() override;

 private:
  float _arrivalDistance;  // from its home, which may lie high up
};
