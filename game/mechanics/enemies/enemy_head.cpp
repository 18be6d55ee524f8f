#include "game/mechanics/enemies/enemy_head.hpp"

#include "game/animation/character_animator.hpp"

Ref<SceneObject> EnemyHead::BoneOf(const AI& enemy) {
  const Ref<CharacterAnimator> animator = enemy.Animator();
  return animator && animator->Animator().IsHumanoid() ? animator->Animator().Bone(HumanBone::Head) : nullptr;
}

Vec3 EnemyHead::PositionOf(const AI& enemy) {
  if (const Ref<SceneObject> head = BoneOf(enemy)) return head->Tf().Position();
  const Ref<CharacterController> body = enemy.Controller();
  if (!body) return enemy.Tf().Position() + Vec3::Up;
  const float halfHeight = body->Height() * std::abs(body->Tf().Scale().Y) / 2;
  return body->Tf().ToWorld(body->Center()) + Vec3::Up * halfHeight;
}
