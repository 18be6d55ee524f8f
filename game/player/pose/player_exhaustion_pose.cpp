/*
 * Bends the animated skeleton after the animator has posed it, so that an exhausted hero hunches,
 * pants and lets his arms hang, and adds the sway of the chest. OnAnimatorPose updates the
 * weights, records how the supporting hand lies on a two-handed weapon, then bends the spine, arms
 * and head. The recorded grip is restored after that, and the wrist that carries a bow is twisted
 * last. The order matters, since the later steps read bones that the earlier ones have moved.
 */
#include "game/player/pose/player_exhaustion_pose.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/props/track_transform.hpp"

REGISTER_TYPE(PlayerExhaustionPose);

void PlayerExhaustionPose::OnCreated() {
  using enum HumanBone;
  auto bone = [&animator = *Find<Animator>()](HumanBone which) { return BoneOf(animator, which); };
  // The last value is the side, which mirrors the outward and inward turns of the two arms.
  _left = {bone(LeftShoulder), bone(LeftUpperArm), bone(LeftLowerArm), bone(LeftHand), -1};
  _right = {bone(RightShoulder), bone(RightUpperArm), bone(RightLowerArm), bone(RightHand), 1};
  _neck = bone(Neck);
  _head = bone(Head);
}

void PlayerExhaustionPose::OnAnimatorPose(Animator& animator) {
  const float seconds = float(Time::Delta());
  // The sway divides by this time, so a frame without any must stop here.
  if (seconds <= 0) return;
  if (animator.Speed > 0) UpdateWeights(seconds);  // a hero in ice or stone doesn't pant
  const Grip grip = RecordGrip();                  // before this component bends anything
  // Runs even at zero pose weight, because the sway has a weight of its own and must be able to
  // fade out.
  ApplyBodyOffset(seconds);
  if (_poseWeight <= 0) return;
  ApplyShoulderAndArm(_left);
  ApplyShoulderAndArm(_right);
  ApplyHead();
  ApplyGripIk(grip);
  ApplyBowWrist();
}

void PlayerExhaustionPose::UpdateWeights(float seconds) {
  const PlayerExhaustion& exhaustion = _player->Exhaustion();
  _breath = exhaustion.Breath();
  const float pace = Length(Flat(_player->Mover().Mover().Velocity())) / std::max(_poseMovingSpeed, 0.01f);
  // The weight follows his pace, from the idle value at rest to the moving value at
  // _poseMovingSpeed. The fade duration is the time for a whole step from 0 to 1, so reaching 0.5
  // takes half of it.
  const float goal = exhaustion.IsFeelingExhausted() ? Lerp(_poseIdleWeight, _poseMovingWeight, pace) : 0;
  _poseWeight = MoveTowards(_poseWeight, goal, seconds / std::max(_poseFadeDuration, 0.001f));

  const float step = seconds / std::max(_weaponBlendDuration, 0.001f);
  // The wrist relaxes only while the bow is neither drawn nor swaying; otherwise the twist fades
  // out.
  const bool bowHangs =
      _player->Equipment().IsBow() && !exhaustion.IsSwaying() && _player->Animator()->IsNot("drawing");
  _bothHandsBlend = MoveTowards(_bothHandsBlend, exhaustion.HoldsWithBothHands() ? 1 : 0, step);
  _bowWristWeight = MoveTowards(_bowWristWeight, bowHangs ? 1 : 0, step);
}

PlayerExhaustionPose::Grip PlayerExhaustionPose::RecordGrip() const {
  // An empty grip tells ApplyGripIk to do nothing.
  if (_bothHandsBlend <= 0 || _poseWeight <= 0) return {};
  const Arm* holding = FindWeaponArm(_player->Equipment().ActiveRightArmSlot());
  if (!holding) holding = FindWeaponArm(_player->Equipment().ActiveLeftArmSlot());
  if (!holding) return {};
  const Arm& supporting = holding == &_right ? _left : _right;
  const Transform &hand = *holding->Hand, &support = *supporting.Hand;
  // Stored relative to the holding hand, so that the place on the weapon stays valid wherever the
  // bending takes that hand.
  return {holding, &supporting, {hand.ToLocal(support.Position()), Inverse(hand.Rotation()) * support.Rotation()}};
}

// Returns the arm that holds the slot's weapon. Null unless the weapon takes both hands.
const PlayerExhaustionPose::Arm* PlayerExhaustionPose::FindWeaponArm(const PlayerEquipmentSlot* slot) const {
  const Ref<WeaponData> weapon = slot ? slot->HeldWeaponData() : nullptr;
  if (!weapon || !slot->Instance() || !_left.Hand || !_right.Hand) return nullptr;
  // A bow passes without the two-handed check.
  if (!weapon->IsBow() && !_player->Equipment().IsHeldTwoHanded(weapon)) return nullptr;
  const auto tracking = slot->Instance()->Find<TrackTransform>();
  // A weapon that tracks another transform need not be a child of the hand itself, so the tracked
  // transform is looked up in the hierarchy instead.
  const Transform& place = tracking && tracking->Source ? *tracking->Source : slot->Instance()->Tf();
  for (const Arm* arm : {&_right, &_left})
    if (place.IsUnder(*arm->Hand)) return arm;
  return nullptr;
}

Ref<Transform> PlayerExhaustionPose::GetChest() const {
  // Searches from the end: the spine bones must be listed from the hips upwards for the last one
  // set to be the chest.
  for (size_t i = _spineBones.size(); i-- > 0;)
    if (_spineBones[i].Bone) return _spineBones[i].Bone;
  return nullptr;
}

void PlayerExhaustionPose::ApplyBodyOffset(float seconds) {
  const Ref<Transform> chest = GetChest();
  if (!chest) return;
  const PlayerExhaustion& exhaustion = _player->Exhaustion();
  const Quat body = Tf().Rotation();
  // Breathing in straightens him: at a breath of 1 the hunch is smaller by the whole
  // _breathChestAngle.
  const float hunch = _poseWeight * (_hunchAngle - _breath * _breathChestAngle);
  // Taken relative to the body, so that turning the whole hero doesn't swing the chest. The call
  // comes before the early return below, so the spring advances even when nothing is bent.
  const Quat sway =
      _sway.GetSwayOffset(Inverse(body) * chest->Rotation(), exhaustion.IsSwaying(), exhaustion.LeanTarget(), seconds);
  const Quat offset = Quat::AngleAxis(hunch, Vec3::Right) * sway;
  // W is the cosine of half the angle, so turns below about 0.16 degrees are skipped. The absolute
  // value is needed because a quaternion and its negative are the same rotation.
  if (std::abs(offset.W) > 0.999999f) return;
  // Turns the offset from the axes of the body into those of the world, where the bones are
  // rotated.
  const Quat inWorld = body * offset * Inverse(body);
  // A bone carries those below it, so the shares add up along the spine: weights of 0.3, 0.3 and
  // 0.4 give the chest about the whole offset.
  for (const auto& [bone, weight] : _spineBones) RotateBone(bone, Slerp(Quat::Identity, inWorld, weight));
}

void PlayerExhaustionPose::ApplyShoulderAndArm(const Arm& arm) const {
  // With both hands on a weapon the bend is scaled by a separate factor, blended in so that
  // changing weapons doesn't snap the arms.
  const float shoulderWeight = _poseWeight * Lerp(1, _bothHandsShoulderWeight, _bothHandsBlend);
  const float armWeight = _poseWeight * Lerp(1, _bothHandsArmWeight, _bothHandsBlend);
  auto outwards = [&](float degrees) { return Quat::AngleAxis(degrees * arm.Side, Tf().Forward()); };
  const float drop = (_shoulderDropAngle - _breath * _breathShoulderAngle) * shoulderWeight;
  const Quat shoulderForward = Quat::AngleAxis(-_shoulderForwardAngle * shoulderWeight * arm.Side, Tf().Up());
  // No side here: a turn about the body's right axis swings both arms the same way.
  const Quat armForward = Quat::AngleAxis(-_armForwardAngle * armWeight, Tf().Right());
  RotateBone(arm.Shoulder, outwards(-drop) * shoulderForward);
  RotateBone(arm.Upper, outwards(_armOutwardAngle * armWeight) * armForward);
  RotateBone(arm.Lower, outwards(-_forearmInwardAngle * armWeight));
}

void PlayerExhaustionPose::ApplyHead() const {
  // The head inherits the turn of the neck, so a drop of 20 degrees is 10 for each bone.
  const Quat halfDrop = Quat::AngleAxis(_poseWeight * _headDropAngle / 2, Tf().Right());
  RotateBone(_neck, halfDrop);
  RotateBone(_head, halfDrop);
}

// The hanging arms have pulled the hands apart: the supporting hand goes back to its place on the weapon.
void PlayerExhaustionPose::ApplyGripIk(const Grip& grip) const {
  if (!grip.Holding || !grip.Supporting->Upper || !grip.Supporting->Lower) return;
  const Arm& arm = *grip.Supporting;
  const Transform& hand = *grip.Holding->Hand;
  const Vec3 target = Lerp(arm.Hand->Position(), hand.ToWorld(grip.SupportInHand.Position), _bothHandsBlend);
  // Read before the solver runs, since that moves the hand along with the arm.
  const Quat rotation = Slerp(arm.Hand->Rotation(), hand.Rotation() * grip.SupportInHand.Rotation, _bothHandsBlend);
  const Vec3 sideways = Cross(target - arm.Upper->Position(), Vec3::Up);
  SolveTwoBoneIk(*arm.Upper, *arm.Lower, *arm.Hand, target, {.Fallback = sideways});
  // Set last, or the turning of the arm bones would leave the palm off the weapon.
  arm.Hand->SetRotation(rotation);
}

void PlayerExhaustionPose::ApplyBowWrist() const {
  if (_bowWristWeight <= 0) return;
  const Arm* arm = FindWeaponArm(_player->Equipment().ActiveLeftArmSlot());
  if (!arm || !arm->Lower) return;
  // Twisting about the line of the forearm turns the bow without moving the hand. The line is read
  // here, after the arm has taken its final place.
  const Vec3 forearm = Normalized(arm->Hand->Position() - arm->Lower->Position());
  RotateBone(arm->Hand, Quat::AngleAxis(_poseWeight * _bowWristWeight * _bowWristTwistAngle, forearm));
}

void PlayerExhaustionPose::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("spineBones", _spineBones);
  f("sway", _sway);
  f("poseIdleWeight", _poseIdleWeight);
  f("poseMovingWeight", _poseMovingWeight);
  f("poseMovingSpeed", _poseMovingSpeed);
  f("poseFadeDuration", _poseFadeDuration);
  f("hunchAngle", _hunchAngle);
  f("headDropAngle", _headDropAngle);
  f("breathChestAngle", _breathChestAngle);
  f("breathShoulderAngle", _breathShoulderAngle);
  f("shoulderDropAngle", _shoulderDropAngle);
  f("shoulderForwardAngle", _shoulderForwardAngle);
  f("bothHandsShoulderWeight", _bothHandsShoulderWeight);
  f("bothHandsArmWeight", _bothHandsArmWeight);
  f("armOutwardAngle", _armOutwardAngle);
  f("armForwardAngle", _armForwardAngle);
  f("forearmInwardAngle", _forearmInwardAngle);
  f("bowWristTwistAngle", _bowWristTwistAngle);
  f("weaponBlendDuration", _weaponBlendDuration);
}
