// A slider that is bound both ways to a saved number or enumerator.
#pragma once
#include "engine/core/enum_names.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"
#include "game/core/observable_property.hpp"

class SliderWithEvents;
class UILocalizedLabel;

// Each SubscribeSlider replaces the previous binding. A saved value that the slider can't show isn't changed until the
// player uses the slider.
class WindowSettingsSlider : public Component, public IPointerDown, public IPointerUp {
 public:
  struct EnumLook {
    bool InverseOrder = false, LocalizedLabels = true;  // LocalizedLabels false: shows the enumerators' numbers
  };

  void SubscribeSlider(IObservableProperty<float>& value, float min = 0, float max = 1);
  // The value goes from min / max to 1, in steps of scaler / max.
  void SubscribeSlider(IObservableProperty<float>& value, int min, int max, float scaler);
  // A step for each of `values`, or for each enumerator if `values` is empty.
  template <class E>
  void SubscribeSlider(IObservableProperty<E>& value, EnumLook look, std::span<const E> values = {}) {
    const Ref<IObservableProperty<E>> target = &value;
    std::vector<int64_t> steps;
    for (E one : values) steps.push_back(int64_t(one));
    BindEnum(value, EnumNames::Of<E>(), std::move(steps), look, {this, [target] { return int64_t(target->Value()); }},
             {this, [target](int64_t chosen) { *target = E(chosen); }});
  }

  bool IsHeld() const;  // by a finger or the mouse

  void OnCreated() override;
  void OnPointerDown(PointerEvent&) override {}  // OnPointerUp is only sent to the object that handles the press
  void OnPointerUp(PointerEvent&) override { Released(); }
  void Describe(Fields& f) override;

 private:
  struct Binding {
    float Min = 0, Max = 1;
    bool WholeSteps = false;
    Callback<void()> Show;
    Callback<void(float position)> Write;
  };
  void Bind(IObservableProperty<>& value, Binding binding);
  void BindEnum(IObservableProperty<>& value, const EnumNames& names, std::vector<int64_t> steps, EnumLook look,
                Callback<int64_t()> read, Callback<void(int64_t)> write);
  void Released();
  void WritePercent(Ref<UILocalizedLabel> label, float value);

  Ref<SliderWithEvents> _slider;
  Ref<UILocalizedLabel> _label, _maxLabel;  // _maxLabel may be null
  bool _delayed = false;                    // a value set by dragging is written only on release

  Callback<void(float position)> _write;
  Subscription _follows;
  std::string _text;
};
