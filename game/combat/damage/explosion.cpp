/*
 * Deals a blast's damage first and its push second, each with its own search of the sphere. Lists
 * of handled objects keep a character with several colliders from being hurt more than once.
 */
#include "game/combat/damage/explosion.hpp"

#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"

namespace {
std::vector<Ref<Collider>> Within(const Explosion::Blast& blast) {
  std::vector<Ref<Collider>> found;
  const LayerMask layers = blast.Layers & ~Layers::Mask({"interactable-non-collide"});
  if (blast.Radius > 0) Physics::Overlap(Shape::Sphere(blast.Radius), blast.Position, found, layers, Triggers::Ignore);
  return found;
}

void Hurt(const Explosion::Blast& blast, Health& health) {
  if (!blast.Damages) {
    health.TakeDamage(blast.Damage, blast.Damager, blast.CustomData);
    return;
  }
  // Each pair is a separate TakeDamage. An empty list deals no damage at all, since blast.Damage
  // is ignored here.
  for (const DamagePair& pair : *blast.Damages) {
    // A fresh copy for each pair, or the second hit would carry the type of the first one too.
    Tags tags = blast.CustomData;
    tags.Add(pair.Type);
    health.TakeDamage(pair.Value, blast.Damager, std::move(tags));
  }
}
}  // namespace

void Explosion::Explode(const Blast& blast, FunctionRef<void(Collider&, Health&)> onDetectTarget) {
  std::vector<Ref<SceneObject>> handled;
  for (Ref<Collider> collider : Within(blast)) {
    Ref<Health> health = collider ? collider->FindAbove<Health>() : nullptr;
    if (!health || !AddUnique(handled, Ref<SceneObject>(&health->Object()))) continue;
    Hurt(blast, *health);
    // Checked again, because the hit may have destroyed either of them.
    if (onDetectTarget && collider && health) onDetectTarget(*collider, *health);
  }

  handled.clear();
  for (Ref<Collider> collider : Within(blast)) {  // searched again, since those who were killed have ragdolls by now
    Ref<RigidBody> body = collider->Body();
    // Counted by the collider's object, so a body with colliders on several objects is pushed once
    // for each.
    if (!AddUnique(handled, Ref<SceneObject>(&collider->Object())) || !body || body->IsKinematic()) continue;
    const Vec3 direction =
        blast.OverridePushDirection.value_or(collider->ClosestPoint(blast.Position) - blast.Position);
    // Only the direction matters: the push is as strong at the edge as near the centre.
    body->AddForceAt(Normalized(direction) * blast.PushForce, blast.Position, ForceMode::Impulse);
  }
}
