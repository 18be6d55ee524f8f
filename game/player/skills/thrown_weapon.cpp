#include "game/player/skills/thrown_weapon.hpp"

#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/clone.hpp"
#include "game/animation/transition_result.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/effects/swing_trail.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"
#include "game/combat/weapons/ranged/ranged_weapon.hpp"
#include "game/combat/weapons/ranged/shots.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/player/attack/player_aim.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

namespace {
// The copy is only for show. A shield's face stays on, since it becomes solid when the shield falls after a hit
// (ProjEx_ThrownWeapon).
void MakeHarmless(SceneObject& copy) {
  copy.SetActive(true);  // the weapon itself may still be hidden
  for (auto equipment : copy.FindAllBelow<Equipment>(true)) equipment->SetEnabled(false);
  for (auto follower : copy.FindAllBelow<TrackTransform>(true)) follower->SetEnabled(false);
  for (auto body : copy.FindAllBelow<RigidBody>(true)) body->Destroy();
  for (auto collider : copy.FindAllBelow<Collider>(true)) {
    collider->SetTrigger(true);
    collider->SetEnabled(bool(collider->Find<ShieldCollider>()));
  }
}

void ShowAs(Projectile& thrown, const Weapon& weapon) {
  Transform* fx = thrown.Tf().FindChild("fx");
  if (!fx) return;
  const Transform& held = weapon.Tf();
  const SceneObject& copy = Clone(weapon.Object(), Place::At(held.Position(), held.Rotation(), fx),
                                  [](SceneObject& asleep) { MakeHarmless(asleep); });
  Transform* arrowhead = thrown.Tf().FindChild("arrowhead");
  const auto trail = copy.FindBelow<SwingTrail>(true);
  if (arrowhead && trail && trail->Tip()) arrowhead->SetPosition(trail->Tip()->Position());
}

// Returns a point on the first thing straight ahead of the hero's chest, or far ahead.
Vec3 FacedBy(const Player& hero) {
  constexpr float Nearest = 1.2f, Farthest = 15;  // metres; the hand may already be beyond something nearer
  const LayerMask solid = hero.Attacker().TargetLayers() | hero.Attacker().EnvironmentLayers();
  const Vec3 chest = LineOfFire::ChestOf(hero.Object()), ahead = hero.Tf().Forward();
  const auto hit = Physics::Ray(chest, ahead, Farthest, solid, Triggers::Ignore);
  return chest + ahead * std::max(hit ? hit->Distance : Farthest, Nearest);
}

// The upward velocity that makes up for the fall during a flight of this many seconds. Without it, heavy weapons would
// land in front of a target at the edge of reach.
Vec3 RiseAgainstFall(const Projectile& projectile, float seconds) {
  return Physics::Gravity() * (-projectile.GravityScale * seconds / 2);
}

void WearAtHits(Weapon& weapon, Projectile& thrown) {
  constexpr float OnFlesh = 1, OnStone = 2;
  thrown.Hit.Add(&weapon,
                 [&weapon](const HitInfo& hit) { weapon.ReduceDurability(hit.HitHealth ? OnFlesh : OnStone); });
}
}  // namespace

bool ThrownWeapon::CanLetGo(const Player& hero, const WeaponInTurn& held) {
  return hero.Alive() && hero.Health()->IsAlive() && held.IsStillHeld();
}

Task<bool> ThrownWeapon::WaitForRelease(Entity& thrower, Ptr<ITransitionResult> state, Name release, Name orElse) {
  CompletionSource released(nullptr);
  for (const Name event : {release, orElse})
    state->SubscribeForEvent(event, &thrower, [released] { released.TrySet(); });
  co_return co_await WhenAny({released.Task(), WithoutResult(state->ExitSuccess())}) == 0;
}

void ThrownWeapon::TurnToAim(Player& hero, PlayerMover::AimingMode mode) {
  if (const auto target = hero.TargetFinder().CurrentTarget())
    hero.Mover().RotateToTarget(&target->Tf());
  else
    hero.Mover().RotateToMouseForAttack(mode);
}

Vec3 ThrownWeapon::Aim(Player& hero, const Transform& from) {
  constexpr float HeightOffset = 0.5f, HeightSize = 0.5f;  // at the upper half of the body
  if (hero.TargetFinder().CurrentTarget())
    return RangedWeapon::GetDirection(hero.Object(), from, nullptr, HeightOffset, HeightSize);
  hero.Mover().RotateToMouseForAttack(PlayerMover::AimingMode::ThreeD);
  const auto point = hero.Input().PointedAt();
  return point ? Normalized(*point - from.Position()) : hero.Tf().Forward();
}

Projectile& ThrownWeapon::Make(Player& hero, const WeaponInTurn& held, const Projectile& projectile,
                               std::optional<Pose> from) {
  Weapon& weapon = *held.Weapon;
  const Pose start = from.value_or(Pose{weapon.Tf().Position(), weapon.Tf().Rotation()});
  Projectile& thrown = Clone(projectile, Place::At(start.Position, start.Rotation));
  ShowAs(thrown, weapon);
  RangedWeapon::InitializeProjectile(thrown, weapon.Data(), &hero.Object(), &weapon, held.Slot.Get(), true);
  WearAtHits(weapon, thrown);
  Shots::CountFor(weapon, thrown);
  return thrown;
}

void ThrownWeapon::Launch(Player& hero, const WeaponInTurn& held, Projectile& projectile, Vec3 velocity,
                          float pointBlank) {
  const PlayerAim aim(hero);
  const float distance = aim.DistanceFrom(held.Weapon->Tf().Position());
  const Vec3 goal = aim.Point ? *aim.Point : FacedBy(hero);
  if (!aim.Point)  // the hand is half a metre to his side: parallel to his look, the throw would pass what he faces
    velocity = Quat::FromTo(hero.Tf().Forward(), Normalized(goal - projectile.Tf().Position())) * velocity;
  else if (velocity != Vec3::Zero)
    velocity += RiseAgainstFall(projectile, distance / Length(velocity));
  projectile.ShootFromHand(velocity, goal);
  hero.Attacker().FireShotEvent({&projectile});
  if (distance < pointBlank) aim.HitAtOnce(hero, projectile);
}

Task<> ThrownWeapon::Hide(Ref<PlayerEquipmentSlot> slot, float seconds) {
  slot->Hider.Activate();
  const Finally show{[slot] {
    if (slot) slot->Hider.TryDeactivate();
  }};
  co_await Wait::Seconds(seconds, slot);
}
