// Makes a clip an asset of its own, which can be loaded by its address or by its labels.
#pragma once
#include "engine/animation/animator_controller.hpp"

class AnimationClipAsset : public Asset {
 public:
  Ptr<AnimationClip> Clip;  // null until the asset is loaded

  // Where the clip comes from: a state of this controller.
  Ref<AnimatorController> Source;
  int Layer = 0;
  Name State;

  Task<> LoadContent() override {
    if (!Clip && Source) Clip = Source->State(Layer, State).Clip;
    return {};
  }
};
