#include "game/enemies/bosses/hydra/hydra_states.hpp"

#include "engine/core/random.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/bosses/hydra/hydra_head_states.hpp"
#include "game/enemies/controller/tools/strikes.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

namespace {
constexpr int LeastPause = 5, MostPause = 14;  // seconds between two bites, and between two sweeps
constexpr float PauseAfterLostHead = 1;
constexpr float IntoStrikeFade = 1, RiseFade = 0.5f;
}  // namespace

Ref<SceneObject> HydraAi::HydraState::Target() const {
  const Ref<TargetFinder> finder = _hydra->_ai->TargetFinder();
  return finder ? finder->Target() : nullptr;
}

float HydraAi::HydraState::DistanceToTarget() const {
  return Distance(_hydra->_origin->Position(), Target()->Tf().Position());
}

Vec3 HydraAi::HydraState::DirectionToTarget() const {
  return Normalized(Flat(Target()->Tf().Position() - _hydra->_origin->Position()));
}

StateBase* HydraAi::HydraState::ToIdle() const { return Machine().GetState<State_Idle>(); }

void HydraAi::State_AnyIdle::Enter(StateBase*) {
  for (auto head : Hydra()._heads) head->StateMachine().GoTo<HydraHead::State_Idle>();
  _biteTimer = float(Random::Int(LeastPause, MostPause + 1));
  _swingTimer = float(Random::Int(LeastPause, MostPause + 1));
}

void HydraAi::State_Idle::Enter(StateBase* lastState) {
  if (Hydra()._inStage2)
    Machine().GoTo<State_IdleStage2>();
  else
    State_AnyIdle::Enter(lastState);
}

StateBase* HydraAi::State_AnyIdle::Update() {
  if (!HasValidTarget()) return this;
  if (auto* shot = Machine().GetState<State_ShootAttack>(); shot->IsValid()) return shot;
  for (State_BodyAttack* strike : Strikes())
    if (strike->IsValid()) return strike;
  return SendHeads();
}

// If both attacks are due, the one that isn't chosen has to wait again too, since IsFired has restarted its timer.
StateBase* HydraAi::State_AnyIdle::SendHeads() {
  auto* bite = Machine().GetState<State_BiteAttack>();
  auto* swing = Machine().GetState<State_HeadSwingAttack>();
  const bool isAngry = Hydra()._justKilledTheHead;
  const bool mayBite = bite->IsInRange() && _biteAttackTimer.IsFired(isAngry ? PauseAfterLostHead : _biteTimer);
  const bool maySwing = swing->IsInRange() && _swingAttackTimer.IsFired(isAngry ? PauseAfterLostHead : _swingTimer);
  if (!mayBite && !maySwing) return this;

  const bool bites = mayBite && (!maySwing || Random::Value() < 0.5f);
  State_HeadsAttack* attack = swing;
  if (bites) attack = bite;
  if (std::exchange(Hydra()._justKilledTheHead, false)) attack->WithBurst();
  return attack;
}

void HydraAi::State_TransitionToIdleStage2::Enter(StateBase*) {
  Hydra()._animator->Play(
      {.Animation = "hydra-body-move-up", .LockLayer = true, .CrossFade = RiseFade, .IgnoreLocked = true});
}

bool HydraAi::State_BodyAttack::IsValid() {
  return _settings.Enabled && _settings.Trigger->Activator.IsActive() && _timer.IsFired(_currentCooldown) &&
         Machine().CurrentState() != this;
}

Task<> HydraAi::State_BodyAttack::Strike() {
  SoundManager::PlaySfx(Hydra()._origin->Position(), _settings.AttackSfx);
  _currentCooldown = _settings.Cooldown.GetRandom();
  const Ptr<ITransitionResult> blow =
      Hydra()._animator->Play({.Animation = _settings.AttackName, .LockLayer = true, .CrossFade = IntoStrikeFade});
  if (!blow->EntranceSuccess()) {
    Machine().GoTo(Hydra().IdleOfStage());
    co_return;
  }
  blow->SubscribeForEvent("hit", this,
                          [this](const AnimationEvent& event) { Strikes::ByIndex(_settings.Attackers, event); });
  blow->SubscribeForEvent("start", this, [this] { ShowStart(); });
  blow->SubscribeForEvent("end", this, [this] {
    if (_settings.AttackParticles) _settings.AttackParticles->Stop();
  });
  co_await blow->WaitForExit();
  if (Machine().CurrentState() == this) Machine().GoTo(Hydra().IdleOfStage());
}

void HydraAi::State_BodyAttack::ShowStart() {
  const Ref<ParticleSystem> particles = _settings.AttackParticles;
  if (particles) particles->Play();
  SoundManager::PlaySfx(particles ? particles->Tf().Position() : Hydra()._ai->Tf().Position(), _settings.AttackSfx);
}
