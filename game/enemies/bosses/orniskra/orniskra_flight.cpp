// The Orniskra in the air.
#include "engine/physics/physics.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/enemies/bosses/orniskra/orniskra_battle_ground.hpp"
#include "game/enemies/bosses/orniskra/orniskra_states.hpp"
#include "game/enemies/controller/tools/attack_marks.hpp"

namespace {
constexpr Name AirAttacks[]{"Air Attack 1", "Air Attack 2", "Air Attack 3"};
constexpr float HoverLeast = 2, HoverMost = 3, HoverSpeed = 1;  // metres above its home; metres a second
constexpr float BombingHeight = 5, BombingDistance = 8, ClimbSpeed = 2;

void Lift(CharacterController& body, float metresPerSecond) {
  body.Move(Vec3::Up * metresPerSecond * float(Time::Delta()));
}
}  // namespace

LayerMask OrniskraAI::Flight::Ground() {
  static const LayerMask ground = Layers::Mask({"Default"});
  return ground;
}

// Starts the clock that IsHeldBack reads. If the bird is already in the air, the task stays empty
// and there is no take-off to wait for.
void OrniskraAI::Flight::TakeOff() {
  _tookOffAt = Time::Now();
  _takeOff = {};
  if (Ai()._animator->Is("flying")) return;
  const AnimationData request{
      .Animation = "Idle Ground to Air", .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true};
  _takeOff = Ai()._animator->Play(request)->WaitForExit();
}

// After 6 s a flight no longer waits for the ideal place: an attack starts from where the bird is,
// and a landing is given up for the nest.
bool OrniskraAI::Flight::IsHeldBack() const {
  constexpr double MostSeconds = 6;
  return Time::Now() > _tookOffAt + MostSeconds;
}

// Ends the flight. While _wasGrounded is false, MoveToGround lets it fall instead of pressing it to the ground.
void OrniskraAI::Flight::Land() {
  Ai()._wasGrounded = false;
  Ai()._animator->PlayLocked("Air Idle to Ground");
}

// Between 2 and 3 m above its home it is left alone; this gap keeps it from bobbing about a single
// height. The height counts from the nest, not from the ground below.
void OrniskraAI::Flight::Hover() {
  const float height = Ai().Tf().Position().Y - Ai()._initialPlace.Y;
  if (!Ai()._mover->Enabled()) return;
  if (height < HoverLeast)
    Lift(*Ai()._mover, HoverSpeed);
  else if (height > HoverMost)
    Lift(*Ai()._mover, -HoverSpeed);
}

StateBase* OrniskraAI::State_FlyReturnToNest::Update() {
  constexpr float ArrivedMetres = 1;
  HeadFor(Ai()._initialPlace);
  Hover();
  // Only the flat distance is compared, since Hover holds the bird at least 2 m up, where the full
  // distance wouldn't drop below 1 m.
  if (Length(Flat(Ai()._initialPlace - Ai().Tf().Position())) < ArrivedMetres) return To<State_Chase>();
  return Stay("Fly");
}

StateBase* OrniskraAI::State_FlyReturnToGround::Update() {
  constexpr float AboveTarget = 1;
  if (!HasValidTarget()) HeadFor(Ai()._initialPlace);
  // Stay is called for its animation alone; where the state goes is decided by the tests below.
  Stay(HasValidTarget() && DistanceToTarget() < AboveTarget ? Name("Air Idle") : Name("Fly"));
  Hover();
  // Landing is tried before the time is checked, so good ground found late still counts.
  if (CanLand()) return To<State_Chase>();
  if (IsHeldBack()) return To<State_FlyReturnToNest>();
  return this;
}

bool OrniskraAI::State_FlyReturnToGround::CanLand() const {
  constexpr float DeepestMetres = 5;
  // Each checker must find the battleground or the hero within 5 m, so a single one over bare rock
  // prevents the landing. Without checkers all_of is true, and the bird may land at once.
  return std::ranges::all_of(Ai()._flyGroundCheckers, [](const Ref<Transform>& checker) {
    const auto below = Physics::Ray(checker->Position(), -Vec3::Up, DeepestMetres, Ground(), Triggers::Ignore);
    return below && (below->Collider->FindAbove<OrniskraBattleGround>() || below->Collider->FindAbove<Player>());
  });
}

void OrniskraAI::State_FlyAttack::Enter(StateBase*) {
  TakeOff();
  _attacking = false;
  _bombardment = {};
}

StateBase* OrniskraAI::State_FlyAttack::Update() {
  // Before the bombardment has started its empty task isn't running either, so _attacking is
  // needed to tell "not yet" from "over".
  const bool isOver = _attacking && _bombardment.State() != TaskState::Running;
  if (isOver || !HasValidTarget()) return To<State_FlyReturnToGround>();
  if (_attacking) return Stay("Air Idle");

  HeadForTarget();
  const float distance = DistanceToTarget(), height = Ai().Tf().Position().Y - Ai()._initialPlace.Y;
  if (Ai()._mover->Enabled() && height < BombingHeight) Lift(*Ai()._mover, ClimbSpeed);
  const bool isInPlace = distance >= BombingDistance && height >= BombingHeight;
  // It wants to be 8 m from the target and 5 m above its home. From the height of the nest the
  // climb at 2 m a second takes 2.5 s, well within the limit of IsHeldBack, which helps when
  // something blocks its way back.
  if (isInPlace || IsHeldBack()) {
    _attacking = true;
    _bombardment = Attack();
  }
  return Stay(distance >= BombingDistance ? Name("Air Idle") : Name("Fly Backward"));
}

Task<> OrniskraAI::State_FlyAttack::Attack() {
  constexpr float TurnSeconds = 1;
  constexpr RangedFloat Pause{0.5f, 1};
  if (IsTakingOff()) co_await _takeOff;
  for (const Name name : AirAttacks) {
    const Ptr<ITransitionResult> attack = Ai()._animator->PlayLocked(name);
    // Gives up the whole bombardment, not just this attack; Update then finds the task finished
    // and heads for the ground.
    if (!attack->EntranceSuccess() || !HasValidTarget()) co_return;
    Ai()._ai->RotateToTarget(TurnSeconds);
    // The points are chosen once for each attack and serve both the marks and the volleys, so the
    // feathers go where the warning was, even if the hero has moved on.
    const Points points = ScatterAround(Target()->Tf().Position());
    SpawnIndicators(points).Detach();
    attack->SubscribeForEvent("hit", this, [this, points] { Volley(points).Detach(); });
    co_await attack->WaitForExit();
    co_await Wait::Seconds(Pause.GetRandom(), this);
  }
}

// Returns the target's position, and randomly shifted points in about half of the cells of a grid around it.
OrniskraAI::State_FlyAttack::Points OrniskraAI::State_FlyAttack::ScatterAround(Vec3 target) const {
  constexpr int Cells = 4, CellMetres = 2;
  constexpr float Above = 5, Deep = 10;
  Points points;
  for (int x = 0; x < Cells; ++x)
    for (int z = 0; z < Cells; ++z) {
      if (Random::Value() > 0.5f) continue;
      const int left = Random::Int(-1, 1), back = Random::Int(-1, 1);
      // Before the random shift the four cells of an axis lie at -2, 0, 2 and 4 m from the target:
      // x = 3 gives 2 * 3 - 2 = 4.
      const Vec3 point = target + Vec3{float(CellMetres * x - 2 + left), 0, float(CellMetres * z - 2 + back)};
      // The ray starts 5 m above the point and reaches 10 m down, so it finds ground up to 5 m
      // higher or lower than the target. Where it finds none, the point keeps the target's height.
      const auto ground = Physics::Ray(point + Vec3::Up * Above, -Vec3::Up, Deep, Ground(), Triggers::Ignore);
      points.push_back(ground ? ground->Point : point);
    }
  // Added outside the draw, so there is at least one point, and the target's own place is marked
  // and shot at last.
  points.push_back(target);
  return points;
}

// The points are taken by value, since the task is detached and may outlast the list it was called
// with. With nine points the last mark appears about 0.8 s after the first.
Task<> OrniskraAI::State_FlyAttack::SpawnIndicators(Points points) {
  constexpr double ShownSeconds = 2;
  constexpr float SecondsBetween = 0.1f;
  for (Vec3 point : points) {
    AttackMarks::Warn(AttackMarks::Of::Bosses, Ai()._shootIndicatorPrefab, point, ShownSeconds);
    co_await Wait::Seconds(SecondsBetween, this);
  }
}

Task<> OrniskraAI::State_FlyAttack::Volley(Points points) {
  for (Vec3 point : points) {
    for (int left = Random::Int(2, 5); left > 0; --left) ShootAt(point);
    // Serving one point a frame spreads the cloning of the feathers, which would otherwise fall
    // into a single frame.
    co_await Wait::NextFrame(this);
  }
}

void OrniskraAI::State_FlyAttack::ShootAt(Vec3 point) {
  // With a fiftieth of the usual gravity a feather flies almost straight, so ShootAt aims at the
  // point without allowing for a drop.
  constexpr float SpreadMetres = 3, Gravity = 0.02f;
  const Transform& muzzle = *Ai()._projectileSpawnPoint;
  const Vec3 from = muzzle.Position() + Random::InSphere() * SpreadMetres;
  SceneObject& object = Clone(Ai()._projectilePrefab->Root(), Place::At(from, muzzle.Rotation()));
  Projectile& feather = *object.Find<Projectile>();
  RangedWeapon::InitializeProjectile(feather, nullptr, &Ai().Object(), nullptr, nullptr, false);
  feather.Layers = RangedWeapon::GetFoeLayers(false);
  feather.GravityScale = Gravity;
  feather.Damage = Ai()._projectileDamage;
  feather.ShootFromHand(Normalized(point + Random::InSphere() - from) * float(Random::Int(15, 30)), point);
}
