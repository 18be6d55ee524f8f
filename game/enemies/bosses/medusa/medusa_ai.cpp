#include "game/enemies/bosses/medusa/medusa_ai.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/contacts.hpp"
#include "engine/render/light.hpp"
#include "game/audio/audio_effect_player.hpp"
#include "game/combat/damage/fragile.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/bosses/medusa/medusa_states.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

REGISTER_TYPE(MedusaAi);

namespace {
constexpr int EntryStrides = 2;
constexpr float BreakingSpeed = 1;  // in metres a second
}  // namespace

void MedusaAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_JumpAway>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_AttackMelee>();
  stateMachine.AddState<State_AttackShoot>();
  stateMachine.AddState<State_AttackPetrification>();
}

void MedusaAi::Describe(Fields& f) {
  BossController::Describe(f);
  f("farAttackRange", _farAttackRange);
  f("shootAttackRange", _shootAttackRange);
  f("petrificationRange", _petrificationRange);
  f("petrificationCooldown", _petrificationCooldown);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("attackers", _attackers);
  f("bowAttacker", _bowAttacker, Fill::Required);
  f("bow", _bow, Fill::Child);
  f("arrowPreview", _arrowPreview, Fill::Required);
  f("shootingRig", _bowAim.Rig, Fill::Required);
  f("aimingRigTarget", _bowAim.Point, Fill::Required);
  f("petrificationRig", _gazeAim.Rig, Fill::Required);
  f("petrificationRigTarget", _gazeAim.Point, Fill::Required);
  f("headDirection", _headDirection, Fill::Required);
  f("petrificationSfx", _petrificationSfx);
  f("petrificationVfx", _petrificationVfx, Fill::Required);
  f("petrificationLight", _petrificationLight, Fill::Required);
  f("whoosh", _whoosh);
  f("vfx", _vfx);
  f("deactivateOnDeath", _deactivateOnDeath);
  _tail.Describe(f);
  _stoneSkin.Describe(f);
}

void MedusaAi::OnCreated() {
  BossController::OnCreated();
  _mover->SetEnabled(true);
  _petrificationVfx->Stop();
  _petrificationLight->SetEnabled(false);
  SetUpBow();
  _stoneSkin.SetUp(*_ai);
  _tail.SetUp(_stoneSkin);
  CryAt("swing", _whoosh);
  _animator->EventFired.Add(this, &MedusaAi::PlayVfx);
}

void MedusaAi::SetUpBow() {
  _arrowPreview->SetActive(false);
  _bow->Initialize(nullptr, Object(), nullptr);
  _bow->Hits.Add(this, [this](const Weapon::HitArgs& hit) {
    const Ref<Collider> struck[]{hit.Collider};
    if (hit.Collider) _bowAttacker->DefaultHitDelegate(struck);
  });
}

// Where there is no path, she turns straight to her target.
void MedusaAi::GetAbout() {
  BossController::GetAbout();
  const Ref<SceneObject> target = _targetFinder->Target();
  if (target && !_agent->HasPath()) Steer(Normalized(target->Tf().Position() - Tf().Position()));
}

void MedusaAi::Steer(Vec3 direction) {
  TurnIfFlagged(direction, _strafeRotationSpeed);
  BossController::Steer(Flat(direction));
}

// "vfx 2" starts the effects whose names end in "-2".
void MedusaAi::PlayVfx(const AnimationEvent& event) {
  if (event.Text != Name("vfx")) return;
  const std::string ending = fmt::format("-{}", event.Integer);
  for (const Ref<ParticleSystem> effect : _vfx) {
    if (!effect || !effect->Object().Name.ends_with(ending)) continue;
    effect->Play();
    if (const auto sound = effect->Find<AudioEffectPlayer>()) sound->Play();
    if (const auto shake = effect->Find<ImpulseSource>()) shake->Fire();
  }
}

// MoveLength is how far she tried to move, not how far she got: otherwise an urn on which she stands would never break.
void MedusaAi::OnControllerHit(const ControllerHit& hit) {
  if (hit.MoveLength <= BreakingSpeed * float(Time::Delta())) return;
  if (const auto fragile = hit.Collider->FindAbove<Fragile>()) fragile->Break();
}

Task<> MedusaAi::MoveForward() {
  co_await Wait::NextFrame(this);
  for (int stride = 0; stride < EntryStrides; ++stride)
    co_await _animator->Play({.Animation = "Move", .LockLayer = true, .TransitionToSelf = true})->ExitSuccess();
}
