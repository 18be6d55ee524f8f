// A bone of the back, and its share of a bend.
#pragma once
#include "engine/scene/transform.hpp"

struct SpineBone {
  Ref<Transform> Bone;
  float Weight = 0;

  void Describe(Fields& f) {
    f("bone", Bone);
    f("weight", Weight);
  }
};
