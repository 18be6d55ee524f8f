// Turns a BodyPose into rotations of the body's bones. These are plain objects, found by their names.
#pragma once
#include <array>
#include <vector>

#include "engine/animation/appendages.hpp"
#include "engine/animation/human_bone.hpp"
#include "engine/core/ref.hpp"
#include "engine/math/quaternion.hpp"

class SceneObject;
class Transform;

class BodyRig {
 public:
  explicit BodyRig(SceneObject& body);

  bool HasBones() const { return _hips.Object != nullptr; }
  bool HasLostBones() const { return !_bones.empty() && !HasBones(); }  // the figure was replaced
  bool IsHumanoid() const { return _isHumanoid; }
  Ref<SceneObject> Bone(HumanBone bone) const;
  bool CarriesAnything() const;  // whether anything else is attached to the bones: a weapon, a hit box, a ragdoll
  float LegLength() const { return _legLength; }

  void Show(const BodyPose& pose, const PoseSet& poses);
  void LookAt(Vec3 point, float weight);  // call it after Show

 private:
  struct Joint {
    Ref<Transform> Object;
    Vec3 Rest;  // relative to its parent
  };
  struct Limb {
    Joint Root, Upper, Lower, End;  // the root is a shoulder, or empty
    Vec3 RestEnd;                   // rest position of End, in the body's space
    TwoBones Bones;
    float FootLength = 0;
    bool IsThere() const { return Bones.Length() > 0; }
  };
  struct Placed {
    Vec3 At;
    Quat Turn;
  };
  static Placed Put(const Joint& joint, const Placed& above, Quat turn);
  float LoweredForFeet(const BodyPose& pose, const Placed& hips) const;
  void ShowHead(const BodyPose& pose, const Placed& chest) const;
  void ShowArm(const Limb& limb, const LimbPose& pose, const Placed& chest, float side) const;
  void ShowLeg(const Limb& limb, const LimbPose& pose, const Placed& above, const Placed& hips, float loose,
               float side) const;
  Vec3 Standing(const Limb& limb, const LimbPose& pose, float side) const;
  static Quat Bend(const Limb& limb, const Placed& above, Vec3 end, Vec3 pole);

  Ref<Transform> _body;
  std::vector<Ref<SceneObject>> _bones;
  std::vector<size_t> _bonesBelow;  // for each bone, how many of its children are bones
  std::array<Ref<SceneObject>, 23> _human;
  bool _isHumanoid = false;  // it has hands, whatever it stands on
  bool _isUpright = false;   // stands on two legs

  Joint _hips, _neck, _head, _jaw, _tail, _tailEnd;
  std::vector<Joint> _back;  // from the hips to the chest
  bool _headIsOnChest = true;
  Limb _limbs[4];
  Appendages _appendages;
  float _legLength = 1, _armLength = 1;
};
