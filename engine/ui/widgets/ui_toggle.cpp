/*
 * Keeps an on/off state, shows it by a mark, and lets a group hold its toggles to one choice.
 * Clicks and submits meet in OnSubmit and go on to Set, which asks the group before switching off
 * and tells it after switching on. A toggle is in its group's list only while enabled.
 */
#include "engine/ui/widgets/ui_toggle.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(UiToggle);
REGISTER_TYPE(UiToggleGroup);

void UiToggle::Describe(Fields& f) {
  UiSelectable::Describe(f);
  f("isOn", _isOn);
  f("group", _group);
  f("mark", _mark);
}

void UiToggle::SetGroup(UiToggleGroup* group) {
  if (_group.Get() == group) return;
  if (_group && Running()) _group->Leave(*this);
  _group = group;
  if (_group && Running()) _group->Join(*this);
}

void UiToggle::Set(bool on, bool tell) {
  if (on == _isOn) return;
  if (!on && _group && Running() && !_group->AllowsNone && !_group->IsAnotherOn(*this)) return;
  // Must be set before the others are switched off: each of them may go off only because
  // IsAnotherOn now finds this one.
  _isOn = on;
  ShowMark();
  if (on && _group && Running()) _group->SwitchOthersOff(*this, tell);
  if (tell) Changed.Raise(on);
}

void UiToggle::ShowMark() {
  if (_mark) _mark->SetActive(_isOn);
}

void UiToggle::OnEnabled() {
  UiSelectable::OnEnabled();
  ShowMark();
  if (_group) _group->Join(*this);
}

void UiToggle::OnDisabled() {
  if (_group) _group->Leave(*this);
  UiSelectable::OnDisabled();
}

void UiToggle::OnPointerClick(PointerEvent& event) {
  if (event.Button == PointerButton::Left) OnSubmit();
}

void UiToggle::OnSubmit() {
  if (Running() && Interactable()) SetOn(!_isOn);
}

void UiToggleGroup::Describe(Fields& f) { f("allowsNone", AllowsNone); }

UiToggle* UiToggleGroup::On() const {
  for (auto& toggle : _toggles)
    if (toggle && toggle->IsOn()) return toggle.Get();
  return nullptr;
}

bool UiToggleGroup::IsAnotherOn(const UiToggle& than) const {
  return std::ranges::any_of(_toggles, [&](auto& toggle) { return toggle && toggle.Get() != &than && toggle->IsOn(); });
}

void UiToggleGroup::Join(UiToggle& toggle) {
  _toggles.push_back(&toggle);
  if (toggle.IsOn()) SwitchOthersOff(toggle, true);
}

void UiToggleGroup::Leave(UiToggle& toggle) { std::erase(_toggles, Ref<UiToggle>(&toggle)); }

void UiToggleGroup::SwitchOthersOff(UiToggle& on, bool tell) {
  // Toggles() returns a copy, so Changed handlers may join or leave meanwhile. If a handler
  // switches this toggle off by choosing another, the check of IsOn spares the new choice.
  for (auto& other : Toggles())
    if (other && other.Get() != &on && on.IsOn()) other->Set(false, tell);
}
