// Fades a canvas over the whole screen in and out.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class UiGroup;

class IScreenFader {
 public:
  virtual ~IScreenFader() = default;
  virtual void Initialize() = 0;  // hides the canvas
  virtual void Enable() {}        // nothing calls it: Show and Hide have to undo Disable
  virtual void Disable() {}       // called after each fade, for faders that cost time even while they don't change
  virtual Tween Show() = 0;
  virtual Tween Hide() = 0;
};

class ScreenSpaceCanvasScreenFader : public Component, public IScreenFader {
 public:
  void Initialize() override;
  Tween Show() override { return Fade(1); }
  Tween Hide() override { return Fade(0); }
  void Describe(Fields& f) override { f("duration", _duration); }

 private:
  Tween Fade(float target);  // stops the previous fade without calling its handlers

  float _duration = 0;
  Ref<UiGroup> _canvasGroup;
  Tween _tween;
};
