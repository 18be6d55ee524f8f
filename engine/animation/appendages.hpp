// The part of a rig for what a body has besides trunk, head and four limbs: chains, many legs, bones that poses name.
#pragma once
#include <vector>

#include "engine/animation/body_pose.hpp"
#include "engine/animation/two_bones.hpp"
#include "engine/core/name.hpp"
#include "engine/core/ref.hpp"
#include "engine/math/pose.hpp"

class BodyPlan;
class PoseSet;
class Transform;

// Returns the present pose of a bone in the body's space.
Pose PoseInBody(const Transform* bone, const Transform& body);

class Appendages {
 public:
  Appendages() = default;
  explicit Appendages(const BodyPlan& plan);

  float LegLength() const { return _legs.empty() ? 0 : _legs[0].Bones.Length(); }

  // These four are called in this order for each pose. The back is posed before BendChains, head and limbs before
  // MoveNamedBones.
  void Begin(const PoseSet& poses);
  void BendChains(const BodyPose& pose, float legLength) const;
  void MoveNamedBones(const BodyPose& pose) const;
  void PlaceFeet(const BodyPose& pose, const Pose& hipsFromRest) const;

 private:
  struct Bone {
    Ref<Transform> Object;
    Pose Rest;  // relative to its parent
  };
  struct Named {  // index of a bone or chain, and of its values in a pose
    size_t Index, Slot;
    float Side;
  };
  struct Leg {
    size_t First, Group;
    TwoBones Bones;
    Vec3 RestFoot;  // in the body's space
    float Side;
    std::vector<size_t> Slots;
  };
  struct Chain {
    Name Id;
    size_t First, Links;
  };
  void Bind(const PoseSet& poses);
  void Bend(const Chain& chain, const ChainPose& bend, float side, const BodyPose& pose, float legLength) const;

  Ref<const Transform> _body;
  std::vector<Bone> _bones;
  std::vector<Leg> _legs;
  std::vector<Chain> _chains;

  Ref<const PoseSet> _boundTo;
  std::vector<Named> _namedBones, _namedChains;
};
