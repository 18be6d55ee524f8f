// Loose props that are heard and felt when they strike something fast, unless they are in water.
#pragma once
#include "engine/scene/component.hpp"
#include "game/props/water_object.hpp"

class AudioEffect;
class ImpulseSource;

class CollisionFeedback : public Component, public IWaterObject {
 public:
  void OnCollisionEnter(const Collision& collision) override;

 private:
  virtual void OnImpact(float speed) = 0;
};

class CollisionCameraShake : public CollisionFeedback {
 public:
  void Describe(Fields& f) override { f("source", _source, Fill::Self); }

 private:
  void OnImpact(float speed) override;
  Ref<ImpulseSource> _source;
};

class CollisionFx : public CollisionFeedback {
 public:
  void Describe(Fields& f) override { f("sfx", _sfx); }

 private:
  void OnImpact(float speed) override;
  Ptr<AudioEffect> _sfx;
};
