// Follows another object without being its child, so that it takes over neither its scale nor its death.
#pragma once
#include "engine/scene/scene_object.hpp"

// It switches its own object off when the source's is.
class TrackTransform : public Component {
 public:
  Ref<Transform> Source;
  bool TrackAfterCloth = false;  // for sources that cloth moves, which comes after late callbacks

  void OnEnabled() override;
  void OnDisabled() override { _afterCloth = nullptr; }
  void OnLateFrame() override { Track(); }
  void Describe(Fields& f) override {
    f("source", Source);
    f("trackAfterCloth", TrackAfterCloth);
  }

 private:
  void Track();
  Subscription _afterCloth;
};
