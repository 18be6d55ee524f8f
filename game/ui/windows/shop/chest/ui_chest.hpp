// The model of a chest on the stage of its window.
#pragma once
#include "engine/scene/component.hpp"

class AnimatorEvents;
class AudioEffect;
class CharacterAnimator;

class UIChest : public Component {
 public:
  Task<> Open();     // ends when the lid is up
  Task<> Receive();  // plays the throw of a reward; ends when the reward should come out

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<AnimatorEvents> _events;
  Ref<CharacterAnimator> _animator;
  Ptr<AudioEffect> _appearSfx, _openSfx, _shakeSfx;
};
