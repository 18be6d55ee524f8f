// Keeps an element of an overlay canvas at the screen position of a point in the world.
#pragma once
#include "engine/scene/transform.hpp"

class TrackWorldSpaceToCanvasSpace : public Component {
 public:
  Ref<Transform> TrackSource;  // once it is destroyed, the element stays where it is
  Vec3 WorldSpaceOffset;

  void OnFrame() override;
  void Describe(Fields& f) override {
    f("trackSource", TrackSource);
    f("worldSpaceOffset", WorldSpaceOffset);
  }
};
