// Follows another object without being its child, so that it neither takes over its scale nor is destroyed with it.
#pragma once
#include "engine/scene/scene_object.hpp"

// It switches its own object off when the source's is off, but never on again.
class TrackTransform : public Component {
 public:
  Ref<Transform> Source;
  bool TrackAfterCloth = false;  // for sources that cloth moves: it is simulated after OnLateFrame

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
