// Keeps an element of an overlay over a point of the world.
#pragma once
#include "engine/scene/transform.hpp"

class TrackWorldSpaceToCanvasSpace : public Component {
 public:
  Ref<Transform> TrackSource;  // once it has gone, the element stays where it is
  Vec3 WorldSpaceOffset;

  void OnFrame() override;
  void Describe(Fields& f) override {
    f("trackSource", TrackSource);
    f("worldSpaceOffset", WorldSpaceOffset);
  }
};
