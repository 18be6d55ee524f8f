// Keeps an object on a bone of the character who holds it.
#pragma once
#include "engine/animation/animator.hpp"

// How a thing lies on a bone.
struct BonePlacement {
  std::string Id;  // the kind of object, such as "shield"
  Vec3 Offset;     // in millimetres
  Quat Rotation;
  float Scale = 0.44f;

  void Describe(Fields& f);
};

// Belongs on a bone. Objects with the same id that are attached to this bone use this placement instead of their own.
class SetParentSettings : public Component {
 public:
  BonePlacement Placement;
  void Describe(Fields& f) override { Placement.Describe(f); }
};

class SimpleSetParent : public Component {
 public:
  Ref<::Animator> Animator;  // null: it has no parent
  HumanBone Bone = HumanBone::Hips;
  BonePlacement Placement;

  void SetAsParent();

  void OnFirstFrame() override { SetAsParent(); }
  void OnFrame() override { SetAsParent(); }
  void Describe(Fields& f) override;
};
