// The effects of pressing a control: a click sound, and an animation that shrinks the control and lets it bounce back.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/pointer_event.hpp"

class AudioEffect;
class UiSlider;

class ClickFx : public Component, public IPointerDown, public IPointerUp, public IPointerClick, public ISubmit {
 public:
  static inline Ptr<AudioEffect> DefaultEffect;  // the game's click; set at the start
  static void PlayDefault();

  Transform& Content() const { return _fx ? *_fx : Tf(); }  // the part that is scaled

  void OnCreated() override;
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnPointerClick(PointerEvent&) override { Click(); }
  void OnSubmit() override { Click(); }
  void Describe(Fields& f) override;

 private:
  void Click();
  void PlaySound() const;
  void FinishAnimation();
  Tween GoDown();
  Tween GoUp();

  Ref<UiSlider> _slider;  // if set, each change of its value plays the sound
  Ptr<AudioEffect> _sfx;
  bool _sfxOnDown = false, _sfxOnUp = false, _sfxOnClick = true;
  Ref<Transform> _fx;
  std::optional<float> _scaleAnimation = 0.15f;  // by how much it shrinks; nullopt: no animation

  bool _isDown = false;  // the control has shrunk at least once
  Tween _animation;
  Vec3 _initScale = Vec3::One;
};
