// What a control does when it is pressed: it clicks, sinks in and bounces back.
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

  Transform& Content() const { return _fx ? *_fx : Tf(); }  // that is scaled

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

  Ref<UiSlider> _slider;  // every change of it sounds
  Ptr<AudioEffect> _sfx;
  bool _sfxOnDown = false, _sfxOnUp = false, _sfxOnClick = true;
  Ref<Transform> _fx;
  std::optional<float> _scaleAnimation = 0.15f;  // how far it sinks in

  bool _isDown = false;  // it has ever sunk in
  Tween _animation;
  Vec3 _initScale = Vec3::One;
};
