// What the hydra's body does. It chooses which heads attack; each head then attacks by itself.
#pragma once
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/enemies/framework/states/state_machine.hpp"
#include "game/enemies/framework/update_timer.hpp"

class HydraAi::HydraState : public StateBase {
 protected:
  HydraAi& Hydra() const { return *_hydra; }
  Ref<SceneObject> Target() const;
  bool HasValidTarget() const { return bool(Target()); }
  float DistanceToTarget() const;
  Vec3 DirectionToTarget() const;  // horizontal
  StateBase* ToIdle() const;

 private:
  const Ref<HydraAi> _hydra = HostObject()->Find<HydraAi>();
};

// The state of one attack of the heads: it sends them, and waits until all living heads are idle again.
class HydraAi::State_HeadsAttack : public HydraState {
 public:
  explicit State_HeadsAttack(const HeadsAttack& settings) : _settings(settings) {}
  bool IsInRange() const { return _settings.Enabled && _settings.AttackRange.Contains(DistanceToTarget()); }
  void WithBurst() { _burstLength = _settings.BurstCount.GetRandomInt(); }

 protected:
  struct Attacker {
    Ref<HydraHead> Head;
    Vec3 Target;
  };
  std::vector<Ref<HydraHead>> ShuffledHeads() const;  // the living heads in random order
  std::vector<Attacker> Fan() const;                  // some of them, each with a point to strike
  float AimAngle() const;
  Vec3 PointAt(float angle, float distance) const;  // from the origin, in degrees to the right
  bool AreHeadsBusy() const;

  const HeadsAttack& _settings;
  int _burstLength = 1;
};

class HydraAi::State_BiteAttack : public State_HeadsAttack {
 public:
  using State_HeadsAttack::State_HeadsAttack;
  void Enter(StateBase*) override { BeginVolley(); }
  void Exit(StateBase*) override { _burstLength = 1; }
  StateBase* Update() override;

 private:
  void BeginVolley();
};

class HydraAi::State_HeadSwingAttack : public State_HeadsAttack {
 public:
  using State_HeadsAttack::State_HeadsAttack;
  void Enter(StateBase*) override;
  void Exit(StateBase*) override { _burstLength = 1; }
  StateBase* Update() override;
};

class HydraAi::State_ShootAttack : public State_HeadsAttack {
 public:
  using State_HeadsAttack::State_HeadsAttack;
  bool IsValid();
  void Enter(StateBase*) override;
  void Exit(StateBase*) override { _timer.Reset(); }
  StateBase* Update() override;

 private:
  UpdateTimer _timer{false};
  const float _currentCooldown = _settings.Cooldown.GetRandom();  // the same for the whole fight
};

// A blow of the tail or of a claw at whoever stands where it reaches.
class HydraAi::State_BodyAttack : public HydraState {
 public:
  explicit State_BodyAttack(const BodyAttack& settings) : _settings(settings) {}
  bool IsValid();
  void Enter(StateBase*) override { Strike().Detach(); }
  void Exit(StateBase*) override { _timer.Reset(); }
  StateBase* Update() override { return this; }

 private:
  Task<> Strike();
  void ShowStart();

  const BodyAttack& _settings;
  UpdateTimer _timer{false};
  float _currentCooldown = _settings.Cooldown.GetRandom();
};

class HydraAi::State_AnyIdle : public HydraState {
 public:
  void Enter(StateBase*) override;
  StateBase* Update() override;

 protected:
  virtual const std::vector<State_BodyAttack*>& Strikes() const = 0;

 private:
  StateBase* SendHeads();

  UpdateTimer _biteAttackTimer, _swingAttackTimer;
  float _biteTimer = 0, _swingTimer = 0;  // seconds
};

class HydraAi::State_Idle : public State_AnyIdle {
 public:
  void Enter(StateBase* lastState) override;

 protected:
  const std::vector<State_BodyAttack*>& Strikes() const override { return Hydra()._strikes; }
};

class HydraAi::State_IdleStage2 : public State_AnyIdle {
 protected:
  const std::vector<State_BodyAttack*>& Strikes() const override { return Hydra()._strikesStage2; }
};

class HydraAi::State_TransitionToIdleStage2 : public HydraState {
 public:
  void Enter(StateBase*) override;
  StateBase* Update() override { return Machine().GetState<State_IdleStage2>(); }
};
