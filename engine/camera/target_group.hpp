// Several things for one camera to keep in view.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"

// Keeps its object in the middle of its members while it is enabled: a target for virtual cameras.
class TargetGroup : public Component {
 public:
  struct Member {
    Ref<Transform> Object;
    float Weight = 1, Radius = 0;
    void Describe(Fields& f) {
      f("object", Object);
      f("weight", Weight);
      f("radius", Radius);
    }
  };
  std::vector<Member> Members;

  void Update();                          // moves the object now; Phase::Cameras does so in each frame
  Bounds BoxIn(const Mat4& space) const;  // around all members; those with less weight count as nearer to the middle

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
};

// On the object of a virtual camera that tracks a group: moves the camera along its view until the group just fits in.
class GroupFraming : public Component {
 public:
  float Size = 0.8f;       // the share of the picture that the group fills at most
  Vec2 Travel{-100, 100};  // how far the camera may move: below 0 away from the group
  float Damping = 0;       // seconds for 59 % of the way to a new distance; at 0 the camera may jerk to and fro

  float DistanceTo(const TargetGroup& group, float distance, const Quat& rotation, Vec2 halfView) const;
  void Describe(Fields& f) override;
};
