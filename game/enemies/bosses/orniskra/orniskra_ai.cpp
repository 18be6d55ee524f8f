/*
 * Moves the bird's body and answers its wounds, while the states registered here decide what it
 * does. EachFrame aims the head, keeps the body on the ground and sends it home when it strays;
 * GetAbout steers it along a path on foot or straight through the air. SelfDamageValidation limits
 * what projectiles can do, and ReactToHit counts hits towards a rage. MoveToGround shares
 * _wasGrounded with the flight, which clears it to let the bird fall.
 */
#include "game/enemies/bosses/orniskra/orniskra_ai.hpp"

#include "engine/animation/aim_rig.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/contacts.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/combat/character/base_armour.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/bosses/orniskra/orniskra_battle_ground.hpp"
#include "game/enemies/bosses/orniskra/orniskra_quests.hpp"
#include "game/enemies/bosses/orniskra/orniskra_states.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/framework/targeting/target_markers.hpp"
#include "game/props/invisible_wall.hpp"

REGISTER_TYPE(OrniskraAI);
REGISTER_TYPE(OrniskraBattleGround);

namespace {
constexpr Name Dodges[]{"Jump Forward", "Dodge Walk Backward"};
}  // namespace

void OrniskraAI::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>();
  stateMachine.AddState<State_FlyReturnToNest>();
  stateMachine.AddState<State_FlyReturnToGround>();
  stateMachine.AddState<State_FlyAttack>();
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>();
  stateMachine.AddState<State_Battle>();
  stateMachine.AddState<State_Attack>();
}

void OrniskraAI::Describe(Fields& f) {
  BossController::Describe(f);
  f("attackRangeWidth", _attackRangeWidth);
  f("strafeRotationSpeed", _strafeRotationSpeed);
  f("flyRotationSpeed", _flyRotationSpeed);
  f("unbreakableAfterHits", _unbreakableAfterHits);
  f("unbreakableDuration", _unbreakableDuration);
  f("returnToNestRange", _returnToNestRange);
  f("lookRig", _lookRig, Fill::Child);
  f("lookTarget", _lookTarget, Fill::Required);
  f("initialPlaceOverride", _initialPlaceOverride);
  f("flap", _flap);
  f("attackSwing", _attackSwing);
  f("step", _step);
  f("rage", _rage);
  f("attackers", _attackers);
  f("additionalColliders", _additionalColliders);
  f("flyGroundCheckers", _flyGroundCheckers);
  f("projectilePrefab", _projectilePrefab, Fill::Required);
  f("shootIndicatorPrefab", _shootIndicatorPrefab, Fill::Required);
  f("projectileSpawnPoint", _projectileSpawnPoint, Fill::Required);
  f("projectileDamage", _projectileDamage);
  f("rageMode", _rageMode, Fill::Required);
  f("skinnedMeshes", _skinnedMeshes, Fill::Child);
}

void OrniskraAI::OnCreated() {
  _rageMode->Stop();
  BossController::OnCreated();
  _animator->EventFired.Add(this, &OrniskraAI::OnAnimationEvent);
  _health->DamageValidation.Add(DamageValidationId::FirstSelf, this, &OrniskraAI::SelfDamageValidation);
}

void OrniskraAI::OnFirstFrame() {
  BossController::OnFirstFrame();
  if (_initialPlaceOverride) SetInitialPlace(_initialPlaceOverride->Position());
}

void OrniskraAI::Initialize(const SpawnOverrides& overrides) {
  if (overrides.Has("appear")) _ai->StateMachine().GoTo<State_FlyReturnToGround>();
  if (const Ref<SceneObject> place = overrides.SceneObjectOf("initial-place")) {
    // The field is kept as well as the place, because OnFirstFrame applies the override again
    // after the base class has had its turn.
    _initialPlaceOverride = &place->Tf();
    SetInitialPlace(place->Tf().Position());
  }
}

// The unseen walls around open ground don't hold it: it flies home over the rocks.
void OrniskraAI::OnControllerHit(const ControllerHit& hit) {
  // Only this wall and the bird's mover ignore each other, so the wall still holds others back.
  if (hit.Collider->Find<InvisibleWall>()) Physics::IgnorePair(*hit.Collider, *_mover);
}

bool OrniskraAI::IsFlying() const { return _ai->StateMachine().IsIn<IFlyingState>(); }

void OrniskraAI::EachFrame() {
  Look();
  MoveToGround();
  MoveToNest();
}

void OrniskraAI::GetAbout() {
  // The agent is moved by the gap between it and the body; otherwise its steering target would
  // belong to a place the body has left.
  if (_agent->Enabled() && _agent->IsOnMesh()) _agent->Move(Tf().Position() - _agent->Tf().Position());
  SqueezeThrough();
  // On the ground the next point of the path comes first, and the target itself serves only when
  // there is no path.
  const Vec3 goal = IsFlying() ? FlightGoal() : _agent->HasPath() ? _agent->SteeringTarget() : WalkGoal();
  Steer(Normalized(goal - Tf().Position()));
  if (_animator->Is("rotate")) TurnTo(goal);
}

Vec3 OrniskraAI::WalkGoal() const {
  const Ref<SceneObject> target = _targetFinder->Target();
  return target ? target->Tf().Position() : Tf().Position();
}

// There are no paths in the air: it flies straight, and never after a target that is too far from its nest.
Vec3 OrniskraAI::FlightGoal() const {
  const Ref<SceneObject> target = _targetFinder->Target();
  // The distance runs from the nest to the target, not from the bird. With a range of 25, a target
  // 26 m from the nest sends it home even if the bird is right beside it.
  const bool goesHome = !target || _ai->StateMachine().IsIn<State_FlyReturnToNest>() ||
                        Length(Flat(target->Tf().Position() - _initialPlace)) > float(_returnToNestRange);
  return goesHome ? _initialPlace : target->Tf().Position();
}

// A goal nearer than half a metre gives no steady direction, so it is ignored. That also covers
// WalkGoal without a target, which returns the bird's own position.
void OrniskraAI::TurnTo(Vec3 goal) {
  constexpr float NearMetres = 0.5f;
  const Vec3 way = Flat(goal - Tf().Position());
  if (Length(way) >= NearMetres) TurnTowards(Normalized(way), IsFlying() ? _flyRotationSpeed : _strafeRotationSpeed);
}

void OrniskraAI::Look() {
  // The weight moves by 1 a second, so the head takes a second to turn to the target or away from
  // it. An animation in "no-look" takes it off in half a second.
  const float step = float(Time::Delta()) * (_animator->Is("no-look") ? 2 : 1);
  const float wanted = SeesTargetAhead() && !_animator->Is("no-look") ? 1 : 0;
  _lookRig->Weight = std::clamp(MoveTowards(_lookRig->Weight, wanted, step), 0.f, 1.f);
  if (const Ref<SceneObject> target = _targetFinder->Target())
    _lookTarget->SetPosition(target->Tf().Position() + Vec3::Up);
}

bool OrniskraAI::SeesTargetAhead() const {
  // A dot of -0.5 is 120 degrees from straight ahead, so the head follows that far to either side.
  constexpr float BehindDot = -0.5f;
  const Ref<SceneObject> target = _targetFinder->Target();
  return target && Dot(Tf().Forward(), Normalized(target->Tf().Position() - Tf().Position())) > BehindDot;
}

// It is pressed to the ground, so that bumps don't count. If it still loses the ground in a fight, it takes off.
void OrniskraAI::MoveToGround() {
  constexpr float Press = 5;
  // Far from the player a bird on the ground is left alone, but one that is still falling goes on
  // until it lands.
  const bool isParked = !_ai->CloseEnoughToPlayer() && _mover->IsGrounded();
  if (!_mover->Enabled() || IsFlying() || isParked) return;
  const Vec3 fall = Physics::Gravity() * float(Time::Delta());
  _mover->Move(_wasGrounded ? fall * Press : fall);
  // Only the loss of ground counts. After Land has cleared _wasGrounded, the bird falls frame by
  // frame without entering this branch until it touches down.
  if (_wasGrounded && !_mover->IsGrounded()) {
    // Takes back the extra press. If the fall of a frame is 0.1 m, it was pressed down by 0.5 m
    // and is lifted by 0.4 m, which leaves the plain fall.
    _mover->Move(-fall * (Press - 1));
    if (IsInBattle()) _ai->StateMachine().GoTo<State_FlyReturnToGround>();
  }
  _wasGrounded = _mover->IsGrounded();
}

void OrniskraAI::MoveToNest() {
  if (!_mover->Enabled() || IsFlying()) return;
  // Here the bird's own distance from the nest counts, whereas FlightGoal measures that of its
  // target.
  if (Length(Flat(Tf().Position() - _initialPlace)) > float(_returnToNestRange))
    _ai->StateMachine().GoTo<State_FlyReturnToNest>();
}

void OrniskraAI::Blocked(DamageValidationEventArgs&) {
  _animator->Play({.Animation = "Hit", .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true});
}

// Of the projectiles that hit it within a second at most five hurt it: the first, and four others.
void OrniskraAI::SelfDamageValidation(DamageValidationEventArgs& hit) {
  constexpr double WindowSeconds = 1;
  constexpr size_t MostProjectiles = 4;
  // Blows that don't come from a projectile pass without a limit.
  if (!IsProjectile(hit.Damager)) return;
  // The window runs from its first hit, and later hits don't extend it. With a new projectile
  // every 0.1 s, the first opens the window, the next four fill the list, and the sixth is
  // blocked, as are those after it until a full second has passed.
  if (Time::Now() >= _lastProjectileDamageAt + WindowSeconds) {
    _lastProjectileDamageAt = Time::Now();
    _projectilesDamage.clear();
    return;
  }
  // A projectile already in the list may hurt it again without taking another place.
  if (std::ranges::find(_projectilesDamage, hit.Damager) != _projectilesDamage.end()) return;
  if (_projectilesDamage.size() < MostProjectiles) {
    _projectilesDamage.push_back(hit.Damager);
    return;
  }
  hit.ModifiedDamage = 0;
  DamagePopup::Spawn(hit.Damager->Tf().Position(), LocString("Master", "Blocked"), Color{0.6f, 0.6f, 0.6f, 1});
}

// Wakes the bird on each call, even when no visible reaction follows. Hits during a rage or a
// "skip-hit" animation don't count towards the next rage. Of the hits that make it flinch, the odd
// ones show the side they came from and the even ones make it dodge.
void OrniskraAI::ReactToHit(const DamageTakenEventArgs& hit) {
  WakeUp(hit);
  if (!_health->IsAlive() || _isInRageMode || _animator->Is("skip-hit")) return;
  // With the default of 10, the tenth counted hit starts the rage and takes the place of the
  // flinch.
  if (++_currentHitsToRage >= _unbreakableAfterHits)
    Rage().Detach();
  else
    Flinch(++_totalHitsCount % 2 ? HitAnimation(hit) : RandomItem(Dodges), 0);
}

Name OrniskraAI::HitAnimation(const DamageTakenEventArgs& hit) const {
  const bool flies = IsFlying();
  switch (SideOf(hit.Damager)) {
    case Side::Front: return flies ? Name("Hit from Front While Flying") : Name("Hit from Front");
    case Side::Back: return flies ? Name("Hit from Back While Flying") : Name("Hit from Back");
    case Side::Right: return flies ? Name("Hit from Right While Flying") : Name("Hit from Right");
    // Left is also the answer for a value outside the four sides, so the function returns a name
    // in either case.
    case Side::Left: break;
  }
  return flies ? Name("Hit from Left While Flying") : Name("Hit from Left");
}

Task<> OrniskraAI::Rage() {
  constexpr float RagingScale = 0.1f;
  Cry(_rage);
  // Set before the wait, so that a hit during the rage can't start a second one.
  _isInRageMode = true;
  _rageMode->Play();
  _animator->Play({.Animation = "Taunt", .LockLayer = true, .CrossFade = 0.1f, .IgnoreLocked = true});
  // A tenth of elemental and physical damage gets through: 50 becomes 5. Other types aren't scaled
  // here.
  ScaleDamage(RagingScale);
  co_await Wait::Seconds(_unbreakableDuration, this);
  ScaleDamage(1);
  _isInRageMode = false;
  // Cleared at the end, so the next rage needs the full number of hits again.
  _currentHitsToRage = 0;
  _rageMode->Stop();
}

void OrniskraAI::ScaleDamage(float factor) {
  ValuesByDamageType& scales = Find<BaseArmour>()->DamageScale();
  // The factor is stored under this object, the same key in both calls from Rage, so that 1 takes
  // the place of 0.1.
  scales[DamageType::Elemental].Set(&Object(), factor);
  scales[DamageType::Physical].Set(&Object(), factor);
}

void OrniskraAI::OnAnimationEvent(const AnimationEvent& event) {
  constexpr float LeastWeight = 0.5f;
  if (event.Text == "flap") Cry(_flap);
  if (event.Text == "attack") Cry(_attackSwing);
  // While two walking animations blend, both can send "step"; only one with more than half the
  // weight is heard, so a pace doesn't sound twice.
  if (event.Text == "step" && event.Weight > LeastWeight) Cry(_step);
}

// The achievement and the quests follow 2 s later, wherever the hero and the bird are by then.
void OrniskraAI::TellOfDeath() { OrniskraQuests::CompleteSoon(Identity()).Detach(); }

void OrniskraAI::Collapse(const DamageTakenEventArgs& death) {
  for (const Ref<SkinnedRenderer>& mesh : _skinnedMeshes) mesh->UpdatesOffScreen = true;
  BossController::Collapse(death);
  for (const Ref<SkipDetectingTarget>& part : _additionalColliders)
    if (part) part->Object().SetActive(false);
}
