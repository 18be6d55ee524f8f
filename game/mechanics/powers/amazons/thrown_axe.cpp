/*
 * Launches an axe as a projectile and decides what becomes of it when it hits. OnHit merely
 * records the impact; OnLateFrame then settles it, so that the axe flies on, sticks or bounces.
 * The state guards this order: impacts count while Flying, the HoldOnTo and StickInGround steps
 * lead to Stuck, and LetGo or a bounce leads to Falling. While the axe is held in a shield, a
 * subscription to the bearer's left arm releases it when the item there changes.
 */
#include "game/mechanics/powers/amazons/thrown_axe.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/render/trail_renderer.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/damage/target_traits.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/mechanics/powers/amazons/axe_flight.hpp"
#include "game/props/track_transform.hpp"

ThrownAxe& ThrownAxe::Launch(::Projectile& projectile, const Transform& model, UM_AmazonSagarides_AmazonsThrow& power,
                             const Aim& aim) {
  auto& axe = projectile.Object().Add<ThrownAxe>();
  axe.Begin(projectile, model, power, aim);
  return axe;
}

// The shape has to be built first, since launch velocity, spin and colliders all come from it. The
// shot comes last, when the projectile is fully set up and OnHit is listening.
void ThrownAxe::Begin(::Projectile& projectile, const Transform& model, UM_AmazonSagarides_AmazonsThrow& power,
                      const Aim& aim) {
  _projectile = &projectile;
  _power = &power;
  _shape = AxeShape(model, power.BladeSide);
  _ground = aim.Ground;
  _stuckable = Find<ProjEx_Stuckable>();
  // TryStick decides whether the axe sticks; the extension is left with the effects.
  if (_stuckable) _stuckable->SticksByItself = false;

  const Vec3 centre = _shape.CentreOfMass();
  const Vec3 velocity = AxeFlight::LaunchVelocity(centre, aim.Point, power.Speed);
  const Vec3 axis = AxeFlight::SpinAxis(_shape.FlatSide(), velocity);
  projectile.LookToVelocity = false;
  projectile.GravityScale = 1;
  projectile.Layers = projectile.Layers & ~Layers::Mask({"interactable-non-collide"});
  projectile.SetShape(_shape.Colliders());
  // Kept in local space, so that Center() still finds the centre of mass after the axe has moved
  // and turned.
  projectile.SpinCenter = Tf().ToLocal(centre);
  projectile.AngularVelocity = axis * SpinFor(aim, axis, velocity);
  for (const auto trail : FindAllBelow<TrailRenderer>(true))
    if (!trail->Tf().IsUnder(model)) trail->Tf().SetPosition(centre);
  projectile.Hit.Add(this, &ThrownAxe::OnHit);
  projectile.ShootFromHand(velocity, aim.Point);
}

// Adjusts the spin so that the edge leads at contact. The axe touches before its centre arrives: a
// body radius of 0.4 and an edge 0.3 from the centre give a reach of 0.7. Without a target or a
// blade there is nothing to time, and the plain SpinSpeed is used.
float ThrownAxe::SpinFor(const Aim& aim, Vec3 axis, Vec3 velocity) const {
  const float spin = ToRadians(_power->SpinSpeed);
  if (!aim.Target || !_shape.HasBlade()) return spin;
  const Vec3 centre = _shape.CentreOfMass(), edge = _shape.EdgePoint() - centre;
  const float reach = aim.Target->ControllerRadius() + Length(edge);
  return AxeFlight::TimedSpin(edge, axis, velocity, AxeFlight::ContactTime(centre, aim.Point, _power->Speed, reach),
                              spin);
}

// A hit is settled in the late frame, when all its handlers have run: one of them may let the axe fly on.

void ThrownAxe::OnHit(const HitInfo& hit) {
  if (_state != State::Flying) return;
  // Velocity and edge contact are taken at the moment of the hit, because both can change before
  // the late frame. A second hit in the same frame replaces the first.
  _impact = {hit, _projectile->Velocity, _shape.IsBladeContact(_projectile->StruckWith(), hit.Point)};
}

void ThrownAxe::OnLateFrame() {
  if (_state != State::Flying) return;
  // The exchange empties _impact, so an impact is settled once. A projectile that has landed and
  // stopped without one simply starts to fall.
  if (const auto impact = std::exchange(_impact, std::nullopt))
    Settle(*impact);
  else if (_projectile->HasLanded() && !_projectile->Enabled())
    StartFall(_projectile->Velocity * _power->BounceSpeedScale, _projectile->AngularVelocity * _power->BounceSpinScale);
}

// A projectile still enabled here has been let through by a handler, so it flies on. One that has
// stopped sticks or, failing that, bounces.
void ThrownAxe::Settle(const Impact& impact) {
  if (_projectile->Enabled())
    IgnoreTheStruck(impact.Hit);
  else if (!TryStick(impact))
    Bounce(impact);
}

// Ignores all colliders of the character, not just the one struck; otherwise the axe would hit the
// next limb on its way through.
void ThrownAxe::IgnoreTheStruck(const HitInfo& hit) {
  const auto body = hit.Collider ? hit.Collider->FindAbove<CharacterBase>() : nullptr;
  if (!body) return;
  for (const auto part : body->FindAllBelow<Collider>(true)) _projectile->IgnoreFromNowOn(part);
}

// Sticking.

bool ThrownAxe::TryStick(const Impact& impact) {
  if (!impact.WithEdge || !impact.Hit.Collider) return false;
  // Shields go first, because a blocked hit is refused just below. The answer is final: an axe
  // that can't hold in the shield bounces and isn't tried against the body behind it.
  if (const auto caught = TryFindShield(impact)) return TryStickInShield(impact, *caught);
  if (impact.Hit.Blocked || !CanTakeTheBlade(impact.Hit)) return false;
  const auto body = impact.Hit.HitHealth ? impact.Hit.Collider->FindAbove<CharacterBase>() : nullptr;
  if (body)
    StickInBody(*body, impact.Hit.Point);
  else
    StickInGround(impact);
  return true;
}

bool ThrownAxe::CanTakeTheBlade(const HitInfo& hit) {
  if (!hit.HitHealth) return ProjEx_Stuckable::SticksInGround(hit.Collider);
  const auto body = hit.Collider->FindAbove<CharacterBase>();
  return body && ProjEx_Stuckable::SticksIn(*body);
}

// A hit on the shield itself is returned as it is. A blocked hit on the body is traced to the
// place where the shield caught it. An unblocked hit on the body, or one on any other shield,
// gives nothing.
std::optional<HitInfo> ThrownAxe::TryFindShield(const Impact& impact) {
  const Collider& struck = *impact.Hit.Collider;
  const auto enemy = struck.FindAbove<AI>();
  const auto worn = enemy && enemy->Health()->IsAlive() ? enemy->Equipment() : nullptr;
  const auto shield = worn && worn->IsShielded() ? worn->LeftArm().Model<Shield>() : nullptr;
  if (!shield) return std::nullopt;
  if (const auto touched = struck.FindAbove<Shield>())
    return touched == shield ? std::optional(impact.Hit) : std::nullopt;  // only the shield in its left hand counts
  if (!impact.Hit.Blocked) return std::nullopt;
  return AI::ShieldCatches(shield->FindAllBelow<Collider>(), impact.Hit.Collider, impact.Hit.Point, impact.Velocity,
                           enemy->Tf().Position(), AI::ShieldReachMetres);
}

// Works on a trial position of the edge and moves the axe once it is sure to hold, so a failure
// leaves it where it was for the bounce.
bool ThrownAxe::TryStickInShield(const Impact& impact, const HitInfo& caught) {
  constexpr float InsideSquared = 1e-6f;
  const Collider& shield = *caught.Collider;
  const Vec3 way = impact.Way(Tf().Forward());
  Vec3 shift = caught.Point - impact.Hit.Point, edge = _shape.EdgePoint() + shift;
  // These capture edge by reference, so they give new answers after the edge has been shifted onto
  // the rim.
  const auto besideIt = [&] { return shield.ClosestPoint(edge) - edge; };
  // The ray starts 0.6 m behind the edge and runs 1.2 m, so it finds a face on either side of the
  // edge.
  const auto faceAhead = [&] { return shield.Ray(edge - way * MaxSink, way, 2 * MaxSink); };
  const auto isOutside = [&] { return LengthSquared(besideIt()) >= InsideSquared; };

  if (isOutside() && !faceAhead()) {
    // Measures the miss across the flight path. An edge 0.1 m beside the shield is moved 0.12 m,
    // just inside the rim; one 0.2 m beside it is given up.
    const Vec3 side = ProjectOnPlane(besideIt(), way);
    if (Length(side) > MaxRimSlide) return false;
    const Vec3 ontoTheRim = side + Normalized(side) * RimMargin;
    shift += ontoTheRim;
    edge += ontoTheRim;
  }
  float sink = 0;
  if (isOutside()) {
    const auto face = faceAhead();
    if (!face) return false;
    // A face 0.25 m ahead sinks the axe by 0.25. One that the edge has already passed gives zero,
    // so the axe is never pulled back.
    sink = std::clamp(Dot(way, face->Point - edge), 0.f, MaxSink);
  }

  MoveBy(shift + way * (sink + _power->BladeBite));
  // Can't be null: TryFindShield found the shield through this same enemy.
  AI& enemy = *impact.Hit.Collider->FindAbove<AI>();
  HoldOnTo(shield.Tf(), enemy);
  _shieldWatch = enemy.Equipment()->LeftArm().EquippedItemChanged.Subscribe(this, [this](IEquipmentSlot&) { LetGo(); });
  if (_stuckable) _stuckable->PlayStuck(caught.Point, false);
  return true;
}

// The collider that was hit is wider than the body, so the axe moves on towards the nearest bone.
void ThrownAxe::StickInBody(CharacterBase& body, Vec3 point) {
  std::vector<Ref<Transform>> bones;
  for (const auto& part : body.Bodies())
    if (part) bones.push_back(&part->Tf());
  const Ref<Transform> nearest = ProjectileBoneStick::ClosestBone(bones, point);
  Transform& bone = nearest ? *nearest : body.Tf();
  const Vec3 in = ClampLength(ProjectileBoneStick::ClosestPointOnBone(bone, point) - point, MaxSink);
  // Stops BladeBite short of the bone: with 0.3 m to go and a bite of 0.05, the axe moves 0.25. If
  // the way is shorter than the bite, it stays put.
  MoveBy(in - ClampLength(in, _power->BladeBite));
  HoldOnTo(bone, body);
}

void ThrownAxe::StickInGround(const Impact& impact) {
  const Collider& struck = *impact.Hit.Collider;
  MoveBy(impact.Way(-impact.Hit.Normal) * _power->BladeBite);
  // The axe is attached to kinematic bodies and to things that carry projectiles, so it moves with
  // them. On anything else it keeps its place in the world.
  const auto carrier = struck.Body();
  if ((carrier && carrier->IsKinematic()) || struck.FindAbove<ICarriesProjectiles>()) Tf().SetParent(&struck.Tf());
  _state = State::Stuck;
  if (_stuckable) _stuckable->PlayStuck(impact.Hit.Point, false);
}

void ThrownAxe::HoldOnTo(Transform& part, CharacterBase& body) {
  ProjectileBoneStick::Stick(*_projectile, part, body.Tf(), false);
  _state = State::Stuck;
}

// The follower and the parent both have to go before the fall, or they would go on moving the axe
// along with the shield. It then drops from rest, without spin.
void ThrownAxe::LetGo() {
  _shieldWatch = nullptr;
  if (const auto follower = Find<TrackTransform>()) {
    follower->SetEnabled(false);
    follower->Destroy();
  }
  Tf().SetParent(nullptr);
  StartFall(Vec3::Zero, Vec3::Zero);
}
