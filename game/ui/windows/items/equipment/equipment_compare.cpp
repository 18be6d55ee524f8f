/*
 * Slides out a card with the equipped item and marks it if it is also the selected one. _isOpen
 * holds the state that was last asked for, while the panel's active flag holds what is on screen;
 * they differ during the slide back, when the panel is closed but still active. Items can be set
 * at any time, as Toggle presents the equipped one when it opens.
 */
#include "game/ui/windows/items/equipment/equipment_compare.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"
#include "game/ui/kit/overlays/dim_overlay.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"

REGISTER_TYPE(EquipmentCompare);

void EquipmentCompare::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Required);
  f("toggleLabel", _toggleLabel, Fill::Required);
  f("panel", _panel, Fill::Required);
  f("card", _card, Fill::Required);
  f("details", _details, Fill::Child);
  f("emptySlot", _emptySlot, Fill::Required);
  f("sameItem", _sameItem, Fill::Required);
  f("dim", _dim, Fill::Child);
  f("covered", _covered);
  f("gap", _gap);
  f("duration", _duration);
  f("ease", _ease);
}

void EquipmentCompare::OnCreated() {
  _panel->Object().SetActive(false);
  SetOpen(false);
  _toggle->Clicked.Add(this, &EquipmentCompare::Toggle);
}

bool EquipmentCompare::IsPanelActive() const { return _panel->Object().ActiveSelf(); }

void EquipmentCompare::SetEquipped(Ptr<IInventoryItem> item) {
  _equipped = std::move(item);
  if (IsPanelActive()) Present();
}

void EquipmentCompare::SetSelected(Ptr<IInventoryItem> item) {
  _selected = std::move(item);
  UpdateOverlays();
}

void EquipmentCompare::Present() {
  _details->Initialize(_equipped);
  UpdateOverlays();
}

void EquipmentCompare::UpdateOverlays() {
  _emptySlot->SetActive(!_equipped);
  // Items are matched by Guid, so two separate items of the same kind don't count as the same.
  // With either one null the mark is off.
  _sameItem->SetActive(_equipped && _selected && _equipped->Guid() == _selected->Guid());
}

void EquipmentCompare::SetOpen(bool open) {
  _isOpen = open;
  if (_covered) _covered->SetInteractable(!open);
  _toggleLabel->Subscribe(open ? LocString("Master", "equipment-compare-collapse")
                               : LocString("Master", "equipment-compare"));
}

Task<> EquipmentCompare::Toggle() {
  SetOpen(!_isOpen);
  if (_isOpen) {
    _panel->Object().SetActive(true);
    Present();
    co_await WhenAll({Enter(), UITweenExtensions::EnterAnimations(_panel->Object())});
  } else {
    co_await WhenAll({Exit(), UITweenExtensions::ExitAnimations(_panel->Object())});
    // Another Toggle may have opened the card again during the wait. Without the check on _isOpen,
    // this older call would hide the reopened panel.
    if (Alive() && !_isOpen) _panel->Object().SetActive(false);
  }
}

Task<> EquipmentCompare::Enter() {
  _dim->Show(this);
  _panel->SetAnchoredPosition({});
  // A negative x moves the panel to the left: a card 400 wide with a gap of 30 ends at -430. Enter
  // starts again from 0, whereas Exit slides back from wherever the panel is.
  return Slide(-(_card->Length(Axis::X) + _gap));
}

Task<> EquipmentCompare::Exit() {
  _dim->Hide(this);
  return Slide(0);
}

Task<> EquipmentCompare::Slide(float x) {
  // Ends a slide that is still running, since two tweens would both set the panel's position.
  _slide.Kill();
  auto place = [this](float at) { _panel->SetAnchoredPosition({at, 0}); };
  _slide = Tweens::Value(this, _panel->AnchoredPosition().X, x, _duration, place).Ease(_ease).On(Clock::Unscaled);
  return _slide.Done();
}

void EquipmentCompare::Close() {
  SetOpen(false);
  _dim->Hide(this);
  // Must come before the position is reset, or the slide's next step would move the panel away
  // again.
  _slide.Kill();
  _panel->SetAnchoredPosition({});
  _panel->Object().SetActive(false);
}
