// Plays an effect when the component is enabled, or when Play is called.
#pragma once
#include "engine/scene/component.hpp"

class AudioEffect;

class AudioEffectPlayer : public Component {
 public:
  void Play();
  void PlayConcrete(Ref<AudioEffect> sfx);

  void OnEnabled() override;
  void Describe(Fields& f) override;

 private:
  Ptr<AudioEffect> _fx;
  bool _playOnEnable = true, _twoD = false;
};
