/*
 * Drives the calm and chasing behaviour of enemies. An Update() returns the state that runs next:
 * itself to stay, or another one found with To<>(). An idle enemy plays idle animations and
 * strolls by turns. An alerted one chases while it has a target and otherwise goes back to idling,
 * and the chase hands over to battle once the battle state agrees to fight from there. The helpers
 * that measure the target dereference Target(), so a state must check HasValidTarget() before it
 * calls them.
 */
#include "game/enemies/controller/enemy_states.hpp"

#include "engine/navigation/nav_agent.hpp"
#include "game/combat/character/wall_between.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

namespace {
constexpr float IdleChance = 0.6f;
constexpr float ShortestStrollRadii = 3, PushedStrollRadii = 5;
}  // namespace

Ref<SceneObject> EnemyController::AIStateBase::Target() const { return Ai()._targetFinder->Target(); }

float EnemyController::AIStateBase::DistanceToTarget() const {
  return Distance(Ai().Tf().Position(), Target()->Tf().Position());
}

Vec3 EnemyController::AIStateBase::ClosestTargetPoint() const {
  constexpr float InsideMetres = 0.01f;
  const Vec3 from = Ai().Tf().Position();
  const Ref<Collider> body = Target()->Find<Collider>();
  const Vec3 point = body ? body->ClosestPoint(from) : from;
  // A point within a centimetre of the enemy gives no usable direction, so the target's own
  // position takes its place. A target without a collider ends up there too, since `point` is then
  // `from`.
  return Distance(point, from) > InsideMetres ? point : Target()->Tf().Position();
}

Vec3 EnemyController::AIStateBase::DirectionToTarget() const {
  return Normalized(Flat(Target()->Tf().Position() - Ai().Tf().Position()));
}

float EnemyController::AIStateBase::FacingOfTarget() const { return Dot(Ai().Tf().Forward(), DirectionToTarget()); }

bool EnemyController::AIStateBase::IsLedToPlace() const { return !Target()->FindAbove<Health>(); }

bool EnemyController::AIStateBase::MayAttack() const { return Ai()._ai->MayAttack(*Target()); }

bool EnemyController::AIStateBase::IsWalledOff() const { return IsWallBetween(Ai().Tf(), Target()->Tf()); }

bool EnemyController::AIStateBase::IsWayStraight() const {
  const Ref<NavAgent> agent = Ai()._agent;
  // The next corner is the destination itself if no bend lies between. With an agent radius of
  // 0.5, a corner 0.3 from the destination still counts as straight, and one 2 away doesn't.
  return !agent || !agent->HasPath() || Length(Flat(agent->SteeringTarget() - agent->Destination())) < agent->Radius;
}

void EnemyController::AIStateBase::HeadFor(Vec3 destination) const {
  if (const Ref<NavAgent> agent = Ai()._agent; agent && agent->IsOnMesh()) agent->SetDestination(destination);
}

void EnemyController::AIStateBase::HeadForTarget() const { HeadFor(Target()->Tf().Position()); }

StateBase* EnemyController::AIStateBase::Stay(Name animation, float crossFade) {
  Ai()._animator->Play({.Animation = animation, .CrossFade = crossFade});
  return this;
}

void EnemyController::State_IdleStay::Initialize(StateMachine&) {
  // Narrows the list to a span of one drawn item, so every later draw gives the same animation.
  // The span still points into the constant array, which must outlive the state.
  if (_pick == Pick::OnceForLife) _idleStayAnimations = {&RandomItem(_idleStayAnimations), 1};
}

StateBase* EnemyController::State_IdleStay::Update() {
  if (_playing.State() == TaskState::Running) return this;
  // Another idle follows with a chance of 0.6, and two in a row with 0.36. If the animator refuses
  // one, `_playing` keeps its finished task and the next Update() draws again.
  return Random::Value() < IdleChance ? PlayIdle() : MoveOn();
}

StateBase* EnemyController::State_IdleStay::PlayIdle() {
  const AnimationData request{.Animation = RandomItem(_idleStayAnimations), .ExitFixedTimeOffset = _exitOffset};
  if (auto idle = Ai()._animator->Play(request); idle->EntranceSuccess()) _playing = idle->ExitSuccess();
  return this;
}

StateBase* EnemyController::State_IdleStay::MoveOn() { return To<State_IdleWalk>(); }

Vec3 EnemyController::State_IdleWalk::WanderPoint(Vec3 drawn, Vec3 position, float agentRadius) {
  // A point too near would end the stroll after a step or two. With an agent radius of 0.5, a
  // point less than 1.5 away is pushed out to 2.5 in the same direction. It may then lie outside
  // the stroll radius.
  if (Distance(drawn, position) >= ShortestStrollRadii * agentRadius) return drawn;
  return position + Normalized(drawn - position) * (PushedStrollRadii * agentRadius);
}

void EnemyController::State_IdleWalk::Enter(StateBase*) {
  const Vec2 offset = Random::InCircle() * _radius;
  // Drawn round the initial place and not the present one, so that strolls don't add up and lead
  // the enemy away. The Y of the flat offset becomes the Z of the world.
  const Vec3 drawn = Ai()._initialPlace + Vec3{offset.X, 0, offset.Y};
  HeadFor(WanderPoint(drawn, Ai().Tf().Position(), Ai()._agent->Radius));
  Ai().Murmur();
}

StateBase* EnemyController::State_IdleWalk::Update() { return HasArrived() ? To<State_IdleStay>() : Stay(_animation); }

// The destination may be ground that can't be reached. Then the path ends short of it, and so does the walk.
bool EnemyController::State_IdleWalk::HasArrived() const {
  const NavAgent& agent = *Ai()._agent;
  // Having no path counts as arrival, or the enemy would go on walking with nowhere to go.
  return Distance(agent.Destination(), Ai().Tf().Position()) < agent.Radius || !agent.HasPath() ||
         agent.RemainingDistance() < agent.Radius;
}

// Only passes control on, in a single Update(). The chase and the battles come here when they lose
// their target, so the way back to calm is chosen in one place.
StateBase* EnemyController::State_Alert::Update() {
  if (HasValidTarget()) return To<State_Chase>();
  return To<State_IdleStay>();
}

StateBase* EnemyController::State_Chase::Update() {
  if (!HasValidTarget()) return To<State_Alert>();
  // Renewed before Engage(), because the battle state may judge the agent's way to its destination
  // there.
  HeadForTarget();
  if (StateBase* next = Engage()) return next;
  return Run(_animation, _crossFade);
}

StateBase* EnemyController::State_Chase::Run(Name gait, float fade) {
  // The order matters. IsAtEndOfWay() still reads the old `_isHeldUp`, and IsRunningInVain() comes
  // last because it feeds `_headway`, which must not count time in which the enemy can't move or
  // has nowhere to go.
  _isHeldUp = Owner()->MovementDeactivator.IsActive() || IsAtEndOfWay() || IsRunningInVain();
  return _isHeldUp ? StandBy() : Stay(gait, fade);
}

// The path ends short of a target that has climbed somewhere. The enemy stops there until the rest of its path is long
// enough to be worth a walk.
bool EnemyController::State_Chase::IsAtEndOfWay() const {
  constexpr float Arrived = 0.2f, WorthAWalk = 0.8f;
  const Ref<NavAgent> agent = Ai()._agent;
  // Two limits keep it from flickering between running and standing. With 0.5 of the path left, a
  // runner runs on, while one that waits keeps waiting.
  return agent && agent->HasPath() && agent->RemainingDistance() < (_isHeldUp ? WorthAWalk : Arrived);
}

// Whether the enemy runs without getting anywhere. Its steps don't count while it is still turning round.
bool EnemyController::State_Chase::IsRunningInVain() {
  const Ref<NavAgent> agent = Ai()._agent;
  const Vec3 place = Ai().Tf().Position(), goal = agent ? agent->Destination() : place;
  const Vec3 way = agent && agent->HasPath() ? agent->SteeringTarget() - place : goal - place;
  const bool isOnWay = Dot(Ai().Tf().Forward(), Normalized(Flat(way))) > FacingDot;
  // This is how far the animation moves the body, not how far the body got. Headway compares it
  // with the change of `place`: steps without a change mean that something blocks the way.
  const float stride = isOnWay ? Length(Flat(Ai()._animator->Animator().DeltaPosition())) : 0;
  return _headway.IsLost(place, goal, stride);
}

StateBase* EnemyController::State_Chase::StandBy() {
  constexpr float DegreesPerSecond = 90;
  // At this rate half a turn takes two seconds.
  if (HasValidTarget()) Ai().TurnTowards(DirectionToTarget(), DegreesPerSecond);
  return Stay(Stance(), SlowFade);
}

// An enemy that can strike needn't come nearer. Sometimes it couldn't: the hero may stand on a crate, or in a crowd.
StateBase* EnemyController::State_Chase::Engage() {
  // The larger range decides: with a chase minimum of 2 and an attack range of 3, it may engage
  // anywhere below 3.
  if (DistanceToTarget() >= std::max(Ai()._chaseRange.MinValue, Ai()._attackRange)) return nullptr;
  State_Battle* battle = To<State_Battle>();
  // Asked before the switch, or a battle that can't be fought from here would send the enemy
  // straight back. A kind without a battle state goes on running.
  return battle && battle->CanFightFromHere() ? battle : nullptr;
}

Name EnemyController::State_Battle::Strafe() {
  if (_nextAnimationTimer.IsFired(_nextAnimationTime)) {
    // The upper bound is exclusive, hence the + 1: limits of 3 and 5 give 3, 4 or 5 seconds.
    _nextAnimationTime = float(Random::Int(_leastSeconds, _mostSeconds + 1));
    _animation = RandomItem(_strafeDirections);
  }
  return _animation;
}
