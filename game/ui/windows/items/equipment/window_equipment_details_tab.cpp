#include "game/ui/windows/items/equipment/window_equipment_details_tab.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/widgets/ui_button.hpp"

REGISTER_TYPE(Window_EquipmentDetails_Tab);

static constexpr float OffScale = 0.85f, SwitchSeconds = 0.25f;

void Window_EquipmentDetails_Tab::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("content", _content, Fill::Required);
  f("activeColor", _activeColor);
  f("inactiveColor", _inactiveColor);
  f("images", _images);
  f("whileOn", _whileOn);
  f("whileOff", _whileOff);
  f("interactable", _interactable);
  f("isOn", _isOn);
}

void Window_EquipmentDetails_Tab::OnCreated() {
  _button->Clicked.Add(this, [this] {
    if (_interactable) SetIsOn(true);
  });
  UpdateUI();
}

void Window_EquipmentDetails_Tab::SetIsOn(bool on) {
  if (std::exchange(_isOn, on) == on) return;
  UpdateUI();
  IsOnChanged.Raise(on);
}

void Window_EquipmentDetails_Tab::SetIsInteractable(bool interactable) {
  _interactable = interactable;
  Object().SetActive(interactable);
}

void Window_EquipmentDetails_Tab::UpdateUI() {
  for (auto part : _whileOn) part->SetActive(_isOn);
  for (auto part : _whileOff) part->SetActive(!_isOn);
  auto scale = [this](Vec3 by) { _content->SetLocalScale(by); };
  auto tint = [this](Color color) {
    for (auto image : _images) image->SetTint(color);
  };
  const Color from = _isOn ? _inactiveColor : _activeColor, to = _isOn ? _activeColor : _inactiveColor;
  Tweens::KillAll(this);
  Tweens::Value(this, _content->LocalScale(), Vec3::One * (_isOn ? 1 : OffScale), SwitchSeconds, scale)
      .On(Clock::Unscaled);
  Tweens::Value(this, from, to, SwitchSeconds, tint).On(Clock::Unscaled);
}
