#include "game/mechanics/enemies/enemy_head.hpp"

#include "game/animation/character_animator.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"

Ref<SceneObject> EnemyHead::BoneOf(const AI& enemy) {
  const Ref<CharacterAnimator> animator = enemy.Animator();
  return animator && animator->Animator().IsHumanoid() ? animator->Animator().Bone(HumanBone::Head) : nullptr;
}

Vec3 EnemyHead::PositionOf(const AI& enemy) {
  if (const Ref<SceneObject> head = BoneOf(enemy)) return head->Tf().Position();
  const auto body = EnemyCapsule::Of(enemy);
  return body ? body->Center + Vec3::Up * (body->Height / 2) : enemy.Tf().Position() + Vec3::Up;
}
