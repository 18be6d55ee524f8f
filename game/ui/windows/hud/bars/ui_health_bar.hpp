// The HUD's bar for a pool like health or mana: a value, and behind it what was lost a moment ago.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/ui_image.hpp"

class UILocalizedLabel;

// It knows nothing of the game: callers give it values, colours and times. The preset is "pool-bar".
class UIHealthBar : public Component {
 public:
  float ShrinkingDelay = 2, ShrinkingDuration = 0.5f;  // seconds that the delayed part waits, and that it shrinks

  float MinValue() const { return _min; }
  float MaxValue() const { return _max; }
  float Value() const { return _value; }
  float MovedValue() const { return _movedValue; }  // the value that the delayed part shows
  float LockedMaxValue() const { return _lockedValue; }
  void SetMinValue(float min) { SetRange(min, _max); }
  void SetMaxValue(float max) { SetRange(_min, max); }
  void SetValue(float value);
  void SetLockedMaxValue(float locked);  // the part of the maximum that can't be filled

  // Each of these, except TryGetFill, ends the last colour effect.
  void SetFillColor(Color color);
  void ResetFillColor();
  void BlinkFill(Color color, float period);
  void FlashFill(Color flash, Color to, float duration);
  Ref<UiImage> TryGetFill();

  void Shake(float duration, float strength);
  void ShowThresholdMark(float value, Color color);  // ignored by a dial
  void HideThresholdMark();

  void OnFrame() override { FollowDueDrops(); }
  void Describe(Fields& f) override;

 private:
  struct Drop {
    double Due;  // in the game's time
    float Value;
  };
  float Clamped(float value) const;
  void SetRange(float min, float max);
  void Show(UiImage& part, float value) const;
  void ShowMoved(float value);
  void ShowLabel();
  void FollowDueDrops();
  Tween TintFill(Color from, Color to, float duration);

  Ref<UiImage> _main, _moved, _locked, _thresholdMark;  // filled images, except the mark
  Ref<UILocalizedLabel> _label;
  bool _radial = false, _rightToLeft = false;
  float _thresholdMarkWidth = 3;

  float _min = 0, _max = 1, _value = 0, _movedValue = 0, _lockedValue = 0;
  bool _initialized = false;
  std::vector<Drop> _pendingDrops;  // the oldest first
  std::optional<Color> _fillColor;  // the bar's original colour
  std::string _labelText;
  Tween _movedTween, _fillTween, _shakeTween;
};
