#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/combat/damage/target_traits.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/weapons/shield.hpp"
#include "game/props/surfaces/ground_material_provider.hpp"
#include "game/props/track_transform.hpp"

REGISTER_TYPE(ProjEx_Stuckable);

namespace {
constexpr float ShieldDepth = 0.05f, BounceSpeed = 0.3f;
constexpr double BouncedSeconds = 3, VfxSeconds = 2;
constexpr std::string_view SoftGround[] = {"grass", "wood", "road", "dirt", "sand", "bone", "field"};

bool MayMove(const Collider& collider) {
  auto body = collider.Body();
  return (body && body->IsKinematic()) || As<const CharacterController>(&collider) ||
         collider.FindAbove<ICarriesProjectiles>();
}
}  // namespace

void ProjEx_Stuckable::Describe(Fields& f) {
  ProjectileExtension::Describe(f);
  f("healthStuckSfx", _healthStuckSfx);
  f("healthStuckVfx", _healthStuckVfx);
  f("envStuckSfx", _envStuckSfx);
  f("envStuckVfx", _envStuckVfx);
  f("envRepelSfx", _envRepelSfx);
  f("envRepelVfx", _envRepelVfx);
}

void ProjEx_Stuckable::OnHit(const HitInfo& hit) {
  if (StackableDisabler.IsActive() || !SticksByItself || !hit.Collider) {
    IsStuck = false;
    return;
  }
  Collider& struck = *hit.Collider;
  const auto character = hit.HitHealth ? struck.FindAbove<CharacterBase>() : nullptr;
  const bool inBody = character && SticksIn(*character);
  const bool inFlesh = inBody && !hit.Blocked && BleedsWhenStuck(*character);
  const bool onShield = bool(struck.FindAbove<Shield>());
  IsStuck =
      onShield ? Distance(hit.Point, struck.ClosestPoint(hit.Point)) < ShieldDepth : inBody || SticksInGround(&struck);

  // The sweep has stopped the projectile one radius short of the point that it struck.
  if (!_projectile->HasShape()) _projectile->AlignArrowheadTo(hit.Point);
  if (!IsStuck) {
    DropAsDebris(_projectile->Velocity * BounceSpeed);
    PlayRepel(hit.Point);
    Object().Destroy(BouncedSeconds);
    return;
  }
  if (MayMove(struck) || onShield)
    Tf().SetParent(&struck.Tf());
  else if (character)
    Tf().SetParent(&character->Tf());
  PlayStuck(hit.Point, inFlesh, inFlesh ? struck.FindAbove<Health>() : nullptr);
}

void ProjEx_Stuckable::PlayStuck(Vec3 point, bool inFlesh, Ref<Health> flesh) const {
  SoundManager::PlaySfx(point, inFlesh ? _healthStuckSfx : _envStuckSfx);
  const Ref<Template> effect = inFlesh ? ProjectileFleshVfx::Resolve(_healthStuckVfx, flesh) : _envStuckVfx.Get();
  Effects::Play(effect, {point, Quat::Look(Tf().Forward())}, VfxSeconds);
}

void ProjEx_Stuckable::PlayRepel(Vec3 point) const {
  SoundManager::PlaySfx(point, _envRepelSfx);
  Effects::Play(_envRepelVfx, {point, Effects::StandingOn(Tf().Forward())}, VfxSeconds);
}

bool ProjEx_Stuckable::SticksInGround(Ref<Collider> collider) {
  auto ground = collider ? collider->Find<GroundMaterialProvider>() : nullptr;
  if (!ground) return false;
  std::string material = ground->MaterialName();
  for (char& letter : material)
    if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
  return std::ranges::any_of(SoftGround, [&](std::string_view soft) { return material.contains(soft); });
}

bool ProjEx_Stuckable::SticksIn(const CharacterBase& character) { return character.Body().ArrowsStick; }
bool ProjEx_Stuckable::BleedsWhenStuck(const CharacterBase& character) { return character.Body().BloodOnProjectileHit; }

Ref<Transform> ProjectileBoneStick::ClosestBone(std::span<const Ref<Transform>> bones, Vec3 point) {
  Ref<Transform> closest;
  float least = Infinity;
  for (auto bone : bones) {
    const float distance = bone ? LengthSquared(bone->Position() - point) : Infinity;
    if (distance < least) {
      closest = bone;
      least = distance;
    }
  }
  return closest;
}

Vec3 ProjectileBoneStick::ClosestPointOnBone(const Transform& bone, Vec3 point) {
  const Vec3 start = bone.Position();
  if (bone.Children().empty()) return start;
  const Vec3 length = bone.Children().front()->Position() - start, along = Normalized(length);
  return start + along * std::clamp(Dot(point - start, along), 0.f, Length(length));
}

void ProjectileBoneStick::Stick(Projectile& projectile, Transform& bone, Transform& owner, bool trackAfterCloth) {
  SceneObject& anchor = bone.Object().InScene()->Create("projectile-anchor", &bone);
  anchor.Tf().SetPose(projectile.Tf().Position(), projectile.Tf().Rotation());
  projectile.Undo([anchor = Ref<SceneObject>(&anchor)] {
    if (anchor) anchor->Destroy();
  });

  auto& follower = projectile.Object().Add<TrackTransform>();
  follower.SetEnabled(false);
  follower.Source = &anchor.Tf();
  follower.TrackAfterCloth = trackAfterCloth;
  follower.SetEnabled(true);
  projectile.Tf().SetParent(&owner);
}
