// A sound or a camera shake for a loose prop that strikes something at speed. In water there is none.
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
