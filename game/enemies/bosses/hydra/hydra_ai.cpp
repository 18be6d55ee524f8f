#include "game/enemies/bosses/hydra/hydra_ai.hpp"

#include "engine/animation/timeline_director.hpp"
#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/render/light.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/enemies/bosses/hydra/hydra_states.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(HydraAi);

namespace {
constexpr int HeadsOfStage2 = 3;
constexpr float LifeOfStage2 = 0.5f;
constexpr float ArrivalSpread = 0.2f;  // share of the clip: each head starts it at a random point up to here
constexpr float SinksBy = 20;          // metres: even a head that is raised high goes under water
constexpr double SinkSeconds = 7;
constexpr double GlowSeconds = 2;

void FadeIn(Light& light) {
  const float intensity = std::exchange(light.Intensity, 0.f);
  Tweens::Value(&light, 0.f, intensity, GlowSeconds, [&light](float now) { light.Intensity = now; });
}
}  // namespace

void HydraAi::SetUpStates(StateMachine& machine) {
  machine.AddState<State_BiteAttack>(_biteAttack);
  machine.AddState<State_HeadSwingAttack>(_headSwingAttack);
  machine.AddState<State_ShootAttack>(_shootAttack);
  machine.AddState<State_Idle>();
  _strikes = {&machine.AddState<State_BodyAttack>(_tailAttackLeft),
              &machine.AddState<State_BodyAttack>(_tailAttackRight)};
  machine.AddState<State_IdleStage2>();
  machine.AddState<State_TransitionToIdleStage2>();
  _strikesStage2 = {&machine.AddState<State_BodyAttack>(_clawAttackLeftStage2),
                    &machine.AddState<State_BodyAttack>(_clawAttackRightStage2),
                    &machine.AddState<State_BodyAttack>(_tailAttackLeftStage2),
                    &machine.AddState<State_BodyAttack>(_tailAttackRightStage2)};
}

void HydraAi::GoToInitialState(StateMachine& machine) { machine.GoTo<State_Idle>(); }

float HydraAi::AttackReach() const {
  return std::max({_biteAttack.Reach(), _headSwingAttack.Reach(), _shootAttack.Reach()});
}

void HydraAi::OnCreated() {
  for (auto head : _heads) _headHealths.push_back(&head->Health());
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Death.Raise(); });
  if (!_saved.Killed()) return;
  if (_disableIfNotArrived) _disableIfNotArrived->SetActive(false);
  Object().Destroy();
}

void HydraAi::OnFirstFrame() {
  for (auto object : _stage2Objects) object->SetActive(false);
  _ai->DistanceCheckerDisabler.Activate(this);
  for (auto health : _headHealths) health->Death.Add(this, [this](const DamageTakenEventArgs&) { OnHeadDeath(); });
  _health->Death.Add(this, &HydraAi::OnDeath);
  _health->DamageTaken.Add(this, [this](const DamageTakenEventArgs&) {
    if (IsAlive() && _health->NormalizedValue() <= LifeOfStage2) ToStage2();
  });
  if (_saved.Arrived()) return;

  SetAwake(false);
  if (_disableIfNotArrived) _disableIfNotArrived->SetActive(false);
  Object().SetActive(false);
}

void HydraAi::SetAwake(bool isAwake) {
  _ai->SetEnabled(isAwake);
  _ai->TargetFinder()->SetEnabled(isAwake);
  for (auto head : _heads) head->SetEnabled(isAwake);
  SetEnabled(isAwake);
}

void HydraAi::OnFrame() {
  _animator->Play(_inStage2 ? Name("hydra-body-up-idle") : Name("hydra-body-idle"));
  if (_hasTarget || !_ai->TargetFinder()->Target()) return;
  _hasTarget = true;
  if (_alertSfx && _alertSource) _alertSfx->Play(*_alertSource);
}

void HydraAi::Arrive() {
  if (_saved.Arrived()) return;
  _saved.Arrived() = true;
  Appear().Detach();
}

Task<> HydraAi::Appear() {
  Object().SetActive(true);
  if (_disableIfNotArrived) {
    _disableIfNotArrived->SetActive(true);
    for (auto light : _disableIfNotArrived->FindAllBelow<Light>()) FadeIn(*light);
  }
  const Ptr<ITransitionResult> arrival =
      _animator->Play({.Animation = "hydra-body-arrive", .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true});
  if (_arriveDirector) _arriveDirector->Play();
  for (auto head : _heads) head->Animator().Play("hydra-head-arrive", 0, Random::Float(0, ArrivalSpread));
  co_await arrival->WaitForExit();
  if (_ai) SetAwake(true);  // null if the hero has left the place, and the hydra was destroyed
}

int HydraAi::HeadsAlive() const { return int(std::ranges::count_if(_headHealths, &::Health::IsAlive)); }

void HydraAi::OnHeadDeath() {
  _justKilledTheHead = true;
  const int left = HeadsAlive();
  if (left <= HeadsOfStage2) ToStage2();
  if (left == 0) _health->Kill();
}

void HydraAi::ToStage2() {
  if (!IsAlive() || std::exchange(_inStage2, true)) return;
  _ai->StateMachine().GoTo<State_TransitionToIdleStage2>();
  for (auto object : _stage2Objects) object->SetActive(true);
}

StateBase* HydraAi::IdleOfStage() const {
  StateMachine& machine = _ai->StateMachine();
  if (_inStage2) return machine.GetState<State_IdleStage2>();
  return machine.GetState<State_Idle>();
}

void HydraAi::OnDeath(const DamageTakenEventArgs& death) {
  Guarded([&] { CompleteQuest(); });
  Guarded([&] { _identity.Report(); });
  _saved.Killed() = true;
  _identity.Unlock();
  SoundManager::PlaySfx(Tf().Position(), _deathSfx);
  for (auto head : _heads) {
    head->SetEnabled(false);
    head->Animator().SetEnabled(false);
    head->Health().SetValue(0);  // or the hero could still aim at this head
  }
  for (auto object : _stage2Objects) object->SetActive(false);  // the water is calm again
  _ai->ActivateRagdoll(death);
  Tweens::Move(_animator->Animator().Tf(), _animator->Animator().Tf().Position() - Vec3::Up * SinksBy, SinkSeconds)
      .Ease(Ease::InQuad);
}

void HydraAi::CompleteQuest() const {
  using enum Quest::States;
  QuestsManager& manager = *Facade::QuestsManager;
  ShadowOverTheWaters& quest = manager.Quests().ShadowOverTheWaters;
  manager.UpdateQuest(IsWhite() ? quest.PhantomOfTheSea : quest.DarknessFromTheDepths, Completed);
  if (!quest.PhantomOfTheSea.IsCompletedSuccessfully()) return;
  if (!quest.DarknessFromTheDepths.IsCompletedSuccessfully()) return;
  manager.UpdateQuest(quest.BlackOrWhite, Completed);
  manager.UpdateQuest(quest, Completed);
}

void HydraAi::HeadsAttack::Describe(Fields& f) {
  f("enabled", Enabled);
  f("attackRange", AttackRange);
  f("fullSectorAngle", FullSectorAngle);
  f("attackTargetSectorAngle", AttackTargetSectorAngle);
  f("maxAttackers", MaxAttackers);
  f("burstCount", BurstCount);
  f("cooldown", Cooldown);
}

void HydraAi::BodyAttack::Describe(Fields& f) {
  f("enabled", Enabled);
  f("trigger", Trigger, Fill::Required);
  f("attackName", AttackName);
  f("attackers", Attackers);
  f("cooldown", Cooldown);
  f("attackParticles", AttackParticles);
  f("attackSfx", AttackSfx);
}

void HydraAi::Describe(Fields& f) {
  _saved.Describe(f);
  _identity.Describe(f);
  f("family", _family);
  f("heads", _heads);
  f("animator", _animator, Fill::Self);
  f("ai", _ai, Fill::Self);
  f("health", _health, Fill::Self);
  f("origin", _origin, Fill::Required);
  f("biteAttack", _biteAttack);
  f("headSwingAttack", _headSwingAttack);
  f("shootAttack", _shootAttack);
  f("tailAttackLeft", _tailAttackLeft);
  f("tailAttackRight", _tailAttackRight);
  f("tailAttackLeftStage2", _tailAttackLeftStage2);
  f("tailAttackRightStage2", _tailAttackRightStage2);
  f("clawAttackLeftStage2", _clawAttackLeftStage2);
  f("clawAttackRightStage2", _clawAttackRightStage2);
  f("stage2Objects", _stage2Objects);
  f("deathSfx", _deathSfx);
  f("alertSfx", _alertSfx);
  f("alertSource", _alertSource);
  f("disableIfNotArrived", _disableIfNotArrived, Fill::Scene);
  f("arriveDirector", _arriveDirector);
  f("type", _type);
}
