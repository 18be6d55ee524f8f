// One attribute among the stat points: its value, and the buttons that place a point on it or take one back.
#pragma once
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiButton;
struct StatPoints;

class UIStat : public Component {
 public:
  using ValueSetter = Callback<std::string()>;

  // Replaces what was bound before. If `stat` is null, the row only shows its value.
  void Initialize(Ref<StatPoints> stat, ValueSetter valueSetter, int addPerPoint);
  void Initialize(ValueSetter valueSetter) { Initialize(nullptr, std::move(valueSetter), 0); }

  UILocalizedLabel& ValueLabel() const { return *_value; }
  void UpdateAddField();

  static void Show(Ref<UiButton> button) { SetShown(button, true); }
  static void Hide(Ref<UiButton> button) { SetShown(button, false); }

  void Describe(Fields& f) override;

 private:
  static void SetShown(Ref<UiButton> button, bool shown);
  std::string ValueText() const { return _valueSetter ? _valueSetter() : std::string(); }
  void Bind();
  void PlacePoint();
  void TakePointBack();
  void ShowButtons();

  Ref<UiButton> _minus, _plus;
  Ref<UILocalizedLabel> _value, _name;
  LocString _nameStr;

  Ref<StatPoints> _stat;
  ValueSetter _valueSetter;
  int _addPerPoint = 0;
  std::vector<Subscription> _bindings;
};
