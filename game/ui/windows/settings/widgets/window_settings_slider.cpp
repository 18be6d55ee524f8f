/*
 * Binds a slider to a saved value in both directions. Every form of SubscribeSlider reduces its
 * value to a Binding: a range, a Show that moves the slider to the value, and a Write that turns a
 * position into a value. A move by the player goes through _write to the value, whose ValueChanged
 * calls Show. Show sets the slider quietly, so that this doesn't start another write.
 */
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/widgets/pointer_relays.hpp"
#include "game/ui/windows/settings/settings_texts.hpp"

REGISTER_TYPE(WindowSettingsSlider);

void WindowSettingsSlider::Describe(Fields& f) {
  f("slider", _slider, Fill::Child);
  f("label", _label, Fill::Required);
  f("maxLabel", _maxLabel);
  f("delayed", _delayed);
}

void WindowSettingsSlider::OnCreated() {
  // Keys and gamepads raise no PointerUp, so their steps are written at once.
  _slider->Changed.Add(this, [this](float position) {
    if (!_delayed || !IsHeld()) _write(position);
  });
  _slider->PointerUp.Add(this, &WindowSettingsSlider::Released);
}

void WindowSettingsSlider::Released() {
  // Without _delayed the value was already written during the drag.
  if (_delayed) _write(_slider->Value());
}

bool WindowSettingsSlider::IsHeld() const { return _slider->State() == UiState::Pressed; }

void WindowSettingsSlider::Bind(IObservableProperty<>& value, Binding binding) {
  _write = nullptr;  // SetRange may move the slider, which must not change the previously bound value
  _slider->SetRange(binding.Min, binding.Max);
  _slider->SetWholeSteps(binding.WholeSteps);
  // Shown while _write is still empty, so displaying a value that doesn't fit the range can't
  // overwrite it.
  binding.Show();
  _write = std::move(binding.Write);
  _follows = value.ValueChanged.Subscribe(this, [show = std::move(binding.Show)](IObservableProperty<>&) { show(); });
}

void WindowSettingsSlider::SubscribeSlider(IObservableProperty<float>& value, float min, float max) {
  const Ref<IObservableProperty<float>> target = &value;
  auto show = [this, target] {
    _slider->SetValueQuietly(target->Value());
    // Reads the slider back, so the text agrees with where the slider stands.
    WritePercent(_label, _slider->Value());
  };
  Bind(value, {min, max, false, {this, show}, {this, [target](float position) { *target = position; }}});
  WritePercent(_maxLabel, max);
}

void WindowSettingsSlider::SubscribeSlider(IObservableProperty<float>& value, int min, int max, float scaler) {
  const Ref<IObservableProperty<float>> target = &value;
  const float least = float(min), most = float(max);
  auto show = [=, this] {
    // With min 0, max 100 and scaler 5 the slider has positions 0 to 20. A value of 0.35 stands at
    // 35 / 5 = 7, and writing 7 gives 5 * (7 / 100) = 0.35 again.
    _slider->SetValueQuietly(std::clamp(target->Value() * most, least, most) / scaler);
    WritePercent(_label, target->Value());
  };
  auto write = [=](float position) { *target = scaler * (position / most); };
  Bind(value, {least / scaler, most / scaler, true, {this, show}, {this, write}});
  WritePercent(_maxLabel, 1);
}

void WindowSettingsSlider::BindEnum(IObservableProperty<>& value, const EnumNames& names, std::vector<int64_t> steps,
                                    EnumLook look, Callback<int64_t()> read, Callback<void(int64_t)> write) {
  if (steps.empty())
    for (auto& enumerator : names.All()) steps.push_back(enumerator.Value);
  // Taken before the order is reversed: with steps 1, 2, 3 in inverse order, an unknown value puts
  // the slider at position 2, where 1 now is.
  const int64_t first = steps.front();  // where the slider stands if the value isn't among the steps
  if (look.InverseOrder) std::ranges::reverse(steps);
  auto name = [&names, look](UILocalizedLabel& label, int64_t option) {
    if (look.LocalizedLabels)
      label.Subscribe(SettingsTexts::OptionName(names, option));
    else
      label.SetText(std::to_string(option));
  };
  auto show = [=, this] {
    const int64_t shown = std::ranges::count(steps, read()) > 0 ? read() : first;
    _slider->SetValueQuietly(float(std::ranges::find(steps, shown) - steps.begin()));
    // Names the value really saved, even if the slider stands at the fallback step.
    name(*_label, read());
  };
  // Positions are indexes into steps, which is why the binding below asks for whole steps from 0
  // to the last index.
  auto choose = [=](float position) { write(steps[size_t(position)]); };
  Bind(value, {0, float(steps.size() - 1), true, {this, show}, {this, choose}});
  if (_maxLabel) name(*_maxLabel, steps.back());
}

void WindowSettingsSlider::WritePercent(Ref<UILocalizedLabel> label, float value) {
  if (!label) return;
  // The text is a member so that its memory can be reused during a drag; AppendNumber adds to it,
  // so it must be emptied first.
  _text.clear();
  AppendNumber(_text, value, "0%");
  label->SetText(_text);
}
