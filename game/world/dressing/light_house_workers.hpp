// The sounds of workmen, such as those at the lighthouse. Animations play them by calling the functions "Paint" and
// "Strike".
#pragma once
#include "engine/animation/animation_event.hpp"
#include "engine/scene/scene_object.hpp"

class AudioEffect;

class LightHouseWorker : public Component, public AnimationReceiver {
 public:
  void Paint();

  bool OnAnimationEvent(Name function, const AnimationEvent&) override;
  void Describe(Fields& f) override;

 private:
  Ptr<AudioEffect> _sfx;
};

class LightHouseWorkerHummer : public Component, public AnimationReceiver {
 public:
  void Strike();

  bool OnAnimationEvent(Name function, const AnimationEvent&) override;
  void Describe(Fields& f) override;

 private:
  Ptr<AudioEffect> _strikeSfx;
};
