// Stays where another object is, without turning with it.
#pragma once
#include "engine/scene/scene_object.hpp"

class CopyPosition : public Component {
 public:
  Ref<Transform> FollowedTransform;

  void OnFrame() override {
    if (FollowedTransform) Tf().SetPosition(FollowedTransform->Position());
  }
  void Describe(Fields& f) override { f("followedTransform", FollowedTransform); }
};
