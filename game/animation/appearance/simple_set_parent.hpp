// Keeps a thing on a bone of whoever holds it.
#pragma once
#include "engine/animation/animator.hpp"

// How a thing lies on a bone.
struct BonePlacement {
  std::string Id;  // which kind of thing
  Vec3 Offset;     // in millimetres
  Quat Rotation;
  float Scale = 0.44f;

  void Describe(Fields& f);
};

// On a bone: things with this id lie otherwise on this body than on others.
class SetParentSettings : public Component {
 public:
  BonePlacement Placement;
  void Describe(Fields& f) override { Placement.Describe(f); }
};

class SimpleSetParent : public Component {
 public:
  Ref<::Animator> Animator;  // none: it lies loose
  HumanBone Bone = HumanBone::Hips;
  BonePlacement Placement;

  void SetAsParent();

  void OnFirstFrame() override { SetAsParent(); }
  void OnFrame() override { SetAsParent(); }
  void Describe(Fields& f) override;
};
