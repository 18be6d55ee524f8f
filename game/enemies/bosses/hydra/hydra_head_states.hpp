// What one head of the hydra does.
#pragma once
#include <optional>

#include "game/enemies/bosses/hydra/hydra_head.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/enemies/framework/update_timer.hpp"

class HydraHead::State_Base : public StateBase {
 protected:
  HydraHead& Hydra() const { return *_head; }
  Transform& Head() const { return *_head->_headTarget; }
  Transform& Neck() const { return *_head->_rootNeckTarget; }
  Vec3 Base() const { return _head->Tf().Position(); }  // where the neck begins

  Quat CalmRotation() const;
  Vec3 CalmHeadPlace() const;  // a new random place at each call; CalmNeckPlace too
  Vec3 CalmNeckPlace() const;
  void GoIdle() { Machine().GoTo<State_Idle>(); }

 private:
  const Ref<HydraHead> _head = HostObject()->Find<HydraHead>();
};

// Head and neck drift about, each within its box.
class HydraHead::State_Wander : public State_Base {
 public:
  explicit State_Wander(const Wandering& settings) : _settings(settings) {}

 protected:
  void Wander();

 private:
  struct Drift {
    std::optional<Vec3> Destination;
    Vec3 Velocity;
  };
  void Move(Transform& goal, Drift& drift, const CachedBounds& area) const;

  const Wandering& _settings;
  Drift _headDrift, _neckDrift;
};

class HydraHead::State_Idle : public State_Wander {
 public:
  using State_Wander::State_Wander;
  void Enter(StateBase*) override;
  StateBase* Update() override;
};

// A stump: it sinks, and then sways.
class HydraHead::State_DeadIdle : public State_Wander {
 public:
  explicit State_DeadIdle(const Stump& settings) : State_Wander(settings), _settings(settings) {}
  void Enter(StateBase*) override;
  StateBase* Update() override;

 private:
  Tween Sink(Transform& goal, const std::vector<Ref<CachedBounds>>& path);

  const Stump& _settings;
  bool _idle = false;
};

// Rears up and strikes the ground. State_HeadBiteStun follows.
class HydraHead::State_HeadBiteAttack : public State_Base {
 public:
  explicit State_HeadBiteAttack(const Bite& settings) : _settings(settings) {}
  State_HeadBiteAttack& WithTargetPosition(Vec3 point) {
    _targetPosition = point;
    return *this;
  }
  State_HeadBiteAttack& WithFastExit() {
    _fastExit = true;
    return *this;
  }
  void Enter(StateBase*) override;
  void Exit(StateBase*) override;
  StateBase* Update() override;

 private:
  void Aim();
  Task<> Warn(CancelToken attack);
  void RearUp();
  StateBase* Land();

  const Bite& _settings;
  std::optional<Vec3> _targetPosition;
  bool _fastExit = false;

  Vec3 _headTarget, _neckTarget, _headPrepareTarget, _neckPrepareTarget;
  Quat _headTargetRotation;
  UpdateTimer _prepareTimer;
  bool _prepare = true, _attack = false;
};

// The head lies where it bit, and its neck writhes: now a sword can reach it.
class HydraHead::State_HeadBiteStun : public State_Base {
 public:
  explicit State_HeadBiteStun(const Stun& settings) : _settings(settings) {}
  State_HeadBiteStun& WithFastExit() {
    _fastExit = true;
    return *this;
  }
  void Enter(StateBase*) override;
  void Exit(StateBase*) override;
  StateBase* Update() override;

 private:
  Task<> LieAndRise(CancelToken attack);
  Task<> Writhe(CancelToken killed);
  Vec3 NeckOver(Vec3 place) const;
  void Ripple();

  const Stun& _settings;
  bool _fastExit = false;
  Vec3 _neckTarget, _headTarget;
  Quat _headRotation;
  float _moveSpeed = 0;
};

// Sweeps over the ground, once or to and fro, and strikes whomever it crosses.
class HydraHead::State_SwingHeadAttack : public State_Base {
 public:
  explicit State_SwingHeadAttack(const Swing& settings) : _settings(settings) {}
  State_SwingHeadAttack& WithTargetPosition(int passes, Vec3 start, Vec3 target, Vec3 end);
  void Enter(StateBase*) override;
  StateBase* Update() override;

 private:
  Task<> Sweep(CancelToken attack);
  Tween Pass(Vec3 to);
  void FaceAndHit();
  Vec3 NeckPoint(Vec3 head) const;

  const Swing& _settings;
  Vec3 _start, _target, _end;
  int _burstLength = 1;
  MeleeAttacker::HitSet _hit;  // whom the current pass has hit
};

class HydraHead::State_HeadShootAttack : public State_Base {
 public:
  explicit State_HeadShootAttack(const Shot& settings) : _settings(settings) {}
  State_HeadShootAttack& WithTargetPosition(Vec3 point);
  void Enter(StateBase*) override;
  void Exit(StateBase*) override;
  StateBase* Update() override { return this; }

 private:
  Task<> Attack(CancelToken attack);
  void Rise();
  void TakeAim();
  void Shoot();
  void Recoil();

  const Shot& _settings;
  Vec3 _targetPosition;
  bool _hasShot = false;
};
