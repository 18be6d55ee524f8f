/*
 * Steers fliers by a navigation agent on the ground and holds the states they share. In each frame
 * in which the mover isn't disabled, GetAbout first updates the agent and then calls the
 * subclass's Fly, which can ask NextCorner and AimFrom where to go. The states decide whether to
 * chase, fight or return: losing the target leads from battle through alert to the way home, and a
 * blocked line to the target leads from battle back to the chase.
 */
#include "game/enemies/monsters/fliers/flying_monster.hpp"

#include "engine/navigation/nav_agent.hpp"
#include "engine/physics/physics.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"

namespace {
constexpr double AgentWarpSeconds = 2;
constexpr float CornerHeight = 1;
}  // namespace

// Falls back in steps: the object's own position without a collider, a dedicated point for the
// player, and the middle of the collider's bounds for others.
Vec3 FlyingMonster::TargetCenterPosition(const SceneObject& target) {
  const Ref<Collider> body = target.Find<Collider>();
  if (!body) return target.Tf().Position();
  const Ref<Player> hero = target.Find<Player>();
  return hero ? hero->CoinsAttractPoint().Position() : body->WorldBounds().Center();
}

// Assumes that the target keeps its present velocity: at 4 m/s and 0.5 s ahead the point lies 2 m
// further on. A character controller takes precedence over an agent.
Vec3 FlyingMonster::TargetCenterPredictedPosition(const SceneObject& target, float aheadTime) {
  Vec3 velocity;
  if (const Ref<CharacterController> controller = target.Find<CharacterController>())
    velocity = controller->Velocity();
  else if (const Ref<NavAgent> agent = target.Find<NavAgent>())
    velocity = agent->Velocity;
  return TargetCenterPosition(target) + velocity * aheadTime;
}

void FlyingMonster::GetAbout() {
  if (_ai->MoverDisabler.IsActive()) return;  // parked, frozen or held
  // Comes before Fly, which may steer by the agent's path in the same frame.
  KeepAgentNear();
  Fly();
}

bool FlyingMonster::IsReturning() const { return _ai->StateMachine().IsIn<State_LeashReturn>(); }

// An agent that is dragged along gets caught behind what the body flies over. So every 2 s it is put at the goal again.
void FlyingMonster::KeepAgentNear() {
  // Between two warps the agent is pulled after the body by the offset between them. As
  // _warpAgentAt starts at 0, the first warp comes as soon as the clock is past 0.
  if (Time::Now() <= _warpAgentAt) {
    if (_agent->IsOnMesh()) _agent->Move(Tf().Position() - _agent->Tf().Position());
    return;
  }
  _warpAgentAt = Time::Now() + AgentWarpSeconds;
  _agent->SetEnabled(false);
  // If it is neither returning nor has a target, the agent keeps its position and is merely
  // switched off and on.
  if (IsReturning())
    _agent->Tf().SetPosition(_ai->Leash().Destination());
  else if (const Ref<SceneObject> target = _targetFinder->Target())
    _agent->Tf().SetPosition(target->Tf().Position());
  _agent->SetEnabled(true);
}

std::optional<Vec3> FlyingMonster::NextCorner() const {
  if (!_agent->IsOnMesh() || !_agent->HasPath()) return std::nullopt;
  return _agent->SteeringTarget() + Vec3::Up * CornerHeight;
}

Vec3 FlyingMonster::AimFrom(Vec3 corner) const {
  const Ref<SceneObject> target = _targetFinder->Target();
  if (!target) return corner;
  const Ref<Collider> body = target->Find<Collider>();
  const Vec3 center = body ? body->WorldBounds().Center() : target->Tf().Position();
  // A target without a collider doesn't count as seen. For a corner at (4, 1, 7) and a body centre
  // at height 1.6, an unseen target gives (4, 1.6, 7).
  return body && Sees(*target, center) ? TargetCenterPosition(*target) : Vec3{corner.X, center.Y, corner.Z};
}

// The first thing the ray hits must belong to the target's own Health, so another creature in
// between blocks the view just as a wall does. At the point itself there is no direction to cast
// in, which counts as seeing it.
bool FlyingMonster::Sees(const SceneObject& target, Vec3 point) const {
  const Vec3 direction = Normalized(point - Tf().Position());
  if (direction == Vec3::Zero) return true;
  const auto hit = Physics::Ray(Tf().Position(), direction, Infinity, Layers::DefaultQuery, Triggers::Ignore);
  const Ref<Health> health = hit ? hit->Collider->FindAbove<Health>() : nullptr;
  return health && &health->Object() == &target;
}

void FlyingMonster::ReactToHit(const DamageTakenEventArgs& hit) {
  Stagger();
  // On its way home it flinches but isn't woken, which agrees with MayNotice: neither a hit nor a
  // sighting turns it round.
  if (!IsReturning()) WakeUp(hit);
}

StateBase* FlyingMonster::State_Alert::Update() {
  if (HasValidTarget()) return To<State_Chase>();
  Owner()->Leash().GiveUp();
  return To<State_LeashReturn>();
}

StateBase* FlyingMonster::State_Battle::Update() {
  // Must come first, since CanFightFromHere dereferences the target.
  if (!HasValidTarget()) return To<State_Alert>();
  HeadForTarget();
  return CanFightFromHere() ? Fight(Distance(Ai().Tf().Position(), ClosestTargetPoint())) : To<State_Chase>();
}

bool FlyingMonster::State_Battle::CanFightFromHere() const {
  static const LayerMask walls = Layers::Mask({"Default", "skip-navmesh"});
  const Vec3 from = Ai().Tf().Position(), way = TargetCenterPosition(*Target()) - from;
  // The ray ends at the target, so a wall behind it doesn't matter, and other creatures aren't in
  // the mask. The test for zero guards the ray against having no direction.
  return Normalized(way) == Vec3::Zero || !Physics::Ray(from, Normalized(way), Length(way), walls, Triggers::Ignore);
}

FlyingMonster::State_LeashReturn::State_LeashReturn(float arrivalDistance)
    : EnemyController::State_LeashReturn("Fly", AnimationData::DefaultCrossFade), _arrivalDistance(arrivalDistance) {}

StateBase* FlyingMonster::State_LeashReturn::Update() {
  EnemyLeash& leash = Owner()->Leash();
  // Reported before the base update, so that this already runs with the arrival known.
  if (Distance(Ai().Tf().Position(), leash.Home()) < _arrivalDistance) leash.Arrive();
  return EnemyController::State_LeashReturn::Update();
}
