// A slider that shows a saved number as a percentage and writes it while it is moved.
#pragma once
#include <string>

#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UILocalizedLabel;
class UiSlider;

class WindowSettingsSlider : public Component {
 public:
  // In place of what it showed before. A value outside the range stays as it is until the player moves the slider.
  void SubscribeSlider(IObservableProperty<float>& value, float min = 0, float max = 1);
  bool IsHeld() const;  // by a finger or the mouse

  void Describe(Fields& f) override;

 private:
  void Show(float value);
  void WritePercent(UILocalizedLabel& label, float value);

  Ref<UiSlider> _slider;
  Ref<UILocalizedLabel> _label, _maxLabel;  // the second may be left out

  Subscription _follows, _writes;
  std::string _text;
};
