// Ends an effect by itself: once all particle systems on its object and below have finished.
#pragma once
#include "engine/scene/scene_object.hpp"

class ParticleSystem;

enum class EffectEnd : uint8_t {
  Nothing,
  Disable,  // the object, to be used again
  Destroy,
};

class EffectController : public Component {
 public:
  EffectEnd WhenFinished = EffectEnd::Destroy;

  void OnEnabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<ParticleSystem>> _systems;
  bool _hasPlayed = false;
};
