#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"

REGISTER_TYPE(WindowSettingsSlider);

void WindowSettingsSlider::Describe(Fields& f) {
  f("slider", _slider, Fill::Child);
  f("label", _label, Fill::Required);
  f("maxLabel", _maxLabel);
}

void WindowSettingsSlider::SubscribeSlider(IObservableProperty<float>& value, float min, float max) {
  _writes.reset();  // a new range may move the slider, which must not reach the old value
  _slider->SetRange(min, max);
  _slider->SetWholeSteps(false);
  Show(value);
  if (_maxLabel) WritePercent(*_maxLabel, max);

  _writes = _slider->Changed.Subscribe(
      this, [target = Ref<IObservableProperty<float>>(&value)](float position) { *target = position; });
  _follows = value.ValueChanged.Subscribe(
      this, [this](const ObservablePropertyChangedEventArgs<float>& change) { Show(change.NewValue); });
}

bool WindowSettingsSlider::IsHeld() const { return _slider->State() == UiState::Pressed; }

void WindowSettingsSlider::Show(float value) {
  _slider->SetValueQuietly(value);
  WritePercent(*_label, _slider->Value());
}

void WindowSettingsSlider::WritePercent(UILocalizedLabel& label, float value) {
  _text.clear();
  AppendNumber(_text, value, "0%");
  label.SetText(_text);
}
