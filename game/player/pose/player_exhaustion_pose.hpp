// How the exhausted hero holds himself: hunched and panting, his head and arms hanging, his blows carrying him along.
#pragma once
#include "engine/animation/animator.hpp"
#include "engine/math/pose.hpp"
#include "game/player/pose/chest_sway.hpp"
#include "game/player/pose/spine_bone.hpp"

class Player;
class PlayerEquipmentSlot;

// It shows the state of PlayerExhaustion. Angles are degrees.
class PlayerExhaustionPose : public Component, public PoseHandler {
 public:
  void OnCreated() override;
  void OnAnimatorPose(Animator& animator) override;
  void Describe(Fields& f) override;

 private:
  struct Arm {
    Ref<Transform> Shoulder, Upper, Lower, Hand;
    float Side = 1;  // -1 on the left
  };
  struct Grip {  // of a weapon that both hands hold
    const Arm *Holding = nullptr, *Supporting = nullptr;
    Pose SupportInHand;
  };
  void UpdateWeights(float seconds);
  Grip RecordGrip() const;
  const Arm* FindWeaponArm(const PlayerEquipmentSlot* slot) const;
  Ref<Transform> GetChest() const;
  void ApplyBodyOffset(float seconds);
  void ApplyShoulderAndArm(const Arm& arm) const;
  void ApplyHead() const;
  void ApplyGripIk(const Grip& grip) const;
  void ApplyBowWrist() const;

  Ref<Player> _player;
  std::vector<SpineBone> _spineBones;  // the last counts as the chest
  ChestSway _sway;
  float _poseIdleWeight = 1, _poseMovingWeight = 0.5f, _poseMovingSpeed = 3, _poseFadeDuration = 0.5f;
  float _hunchAngle = 12, _headDropAngle = 15, _breathChestAngle = 3, _breathShoulderAngle = 3;
  float _shoulderDropAngle = 10, _shoulderForwardAngle = 5;
  float _bothHandsShoulderWeight = 0.7f, _bothHandsArmWeight = 0.5f;
  float _armOutwardAngle = 10, _armForwardAngle = 15, _forearmInwardAngle = 8;
  float _bowWristTwistAngle = 45, _weaponBlendDuration = 0.3f;

  Arm _left, _right;
  Ref<Transform> _neck, _head;
  float _poseWeight = 0, _bothHandsBlend = 0, _bowWristWeight = 0, _breath = 0;
};
