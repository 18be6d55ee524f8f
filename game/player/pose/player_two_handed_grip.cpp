/*
 * Each frame a weight moves towards one while he grips and towards zero otherwise, and the left
 * arm is solved to a point on the handle found from the right hand. Position and rotation are both
 * blended by that weight, so the hand glides to the weapon and back.
 */
#include "game/player/pose/player_two_handed_grip.hpp"

#include "engine/animation/bone_bending.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(PlayerTwoHandedGrip);

void PlayerTwoHandedGrip::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("handsApart", _handsApart);
  f("fadeDuration", _fadeDuration);
}

void PlayerTwoHandedGrip::OnCreated() {
  const Animator& animator = *Find<Animator>();
  _upper = BoneOf(animator, HumanBone::LeftUpperArm);
  _lower = BoneOf(animator, HumanBone::LeftLowerArm);
  _left = BoneOf(animator, HumanBone::LeftHand);
  _right = BoneOf(animator, HumanBone::RightHand);
}

// Whether he holds a two-handed melee weapon, and his left hand has nothing else to do.
bool PlayerTwoHandedGrip::IsGripping() const {
  // The empty-hand check comes first, since the others read the weapon. A locked arm layer means
  // that another action is using his arms.
  constexpr int Arms = 1;
  const PlayerHands hands = _player->Equipment().ActiveHands();
  if (!hands.Right || !hands.Right->IsThoHandedOnly() || hands.Right->IsRanged()) return false;
  CharacterAnimator& animator = *_player->Animator();
  const bool isReady = animator.Is("movement") || animator.Is("attack") || animator.Is("blocking");
  return isReady && animator.IsNot("carry") && animator.IsNot("pull") && !animator.IsLayerLocked(Arms);
}

void PlayerTwoHandedGrip::OnAnimatorPose(Animator&) {
  const float seconds = float(Time::Delta());
  _weight = MoveTowards(_weight, IsGripping() ? 1 : 0, seconds / std::max(_fadeDuration, 0.001f));
  if (_weight <= 0 || !_upper || !_lower || !_left || !_right) return;
  // The handle is taken to run along the right hand's forward axis, with the left hand behind it.
  const Vec3 handle = _right->Position() - _right->Forward() * _handsApart;
  const Vec3 target = Lerp(_left->Position(), handle, _weight);
  // The rotation is read before the arm is solved, because solving turns the hand with its
  // parents.
  const Quat rotation = Slerp(_left->Rotation(), _right->Rotation(), _weight);
  SolveTwoBoneIk(*_upper, *_lower, *_left, target, {.Fallback = -Tf().Right()});
  _left->SetRotation(rotation);
}
