/*
 * Fills one reusable line with name, value, detail, slot and icon. Set comes first, because it
 * also clears the detail and the item; the detail, the item or a localised value are added after
 * it. Slot and icon keep what the last user of the line gave them until they are set again. An
 * icon can arrive later from a task, and a version counter decides whether it is still wanted.
 */
#include "game/ui/windows/progression/stats/hero_stat_source_line.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"

REGISTER_TYPE(HeroStatSourceLine);

void HeroStatSourceLine::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("hitArea", _hitArea, Fill::Self);
  f("label", _name, Fill::Required);
  f("slotBackground", _slotBackground, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("value", _value, Fill::Required);
  f("slotGradient", _slotGradient);
  f("detail", _detail);
  f("maxLines", _maxLines);
  f("neutralSlotColor", _neutralSlotColor);
}

void HeroStatSourceLine::OnCreated() {
  _button->Clicked.Add(this, [this] {
    if (_item) Window_ItemDetails::Show(_item).Detach();
  });
  LimitLines(*_name);
  if (_detail) LimitLines(*_detail);
}

// Measures a sample with one letter per permitted line and uses its height as the maximum: with
// _maxLines at 2 the sample is "A\nA". The label's own font settings thus decide the limit.
void HeroStatSourceLine::LimitLines(UILocalizedLabel& label) const {
  std::string sample = "A";
  for (int line = 1; line < _maxLines; ++line) sample += "\nA";
  label.Object().FindOrAdd<UiLayoutElement>().SetMax({-1, label.Label().Preferred(sample).Y});
}

void HeroStatSourceLine::Write(UILocalizedLabel& label, const Words& words, Color color) {
  label.Clear();
  if (const auto* localised = std::get_if<LocString>(&words))
    label.Subscribe(*localised);
  else
    label.SetText(std::get<std::string>(words));
  label.Label().SetTint(color);
}

void HeroStatSourceLine::Set(const Words& name, Color nameColor, std::string value, Color valueColor) {
  Write(*_name, name, nameColor);
  _value->Object().SetActive(!value.empty());  // while it is hidden, the texts get its room
  Write(*_value, std::move(value), valueColor);
  // An empty Words holds an empty string, which hides the detail label.
  SetDetail({});
  SetItem(nullptr);
}

void HeroStatSourceLine::SetValue(LocString value) {
  _value->Object().SetActive(true);
  _value->Subscribe(std::move(value));
}

void HeroStatSourceLine::SetDetail(const Words& detail) {
  if (!_detail) return;
  const auto* localised = std::get_if<LocString>(&detail);
  _detail->Object().SetActive(localised ? localised->IsSet() : !std::get<std::string>(detail).empty());
  Write(*_detail, detail, _detail->Label().Tint());
}

// Without an item the line neither reacts to taps nor catches hits.
void HeroStatSourceLine::SetItem(Ptr<IInventoryItem> item) {
  _item = std::move(item);
  _button->SetInteractable(bool(_item));
  _hitArea->SetCatchesHits(bool(_item));
}

void HeroStatSourceLine::SetSlot(Color background, Color gradient) {
  _slotBackground->SetTint(background);
  if (_slotGradient) _slotGradient->SetTint(gradient);
}

void HeroStatSourceLine::SetIcon(Ptr<Sprite> sprite, Color color) {
  ++_iconVersion;
  _icon->SetEnabled(bool(sprite));
  _icon->SetTint(color);
  _icon->Show(std::move(sprite));
}

// Clearing the icon raises the version, say to 4, and that number is remembered. If another icon
// is set during the load, the version becomes 5 and the loaded sprite is dropped; Alive() covers a
// line destroyed meanwhile.
Task<> HeroStatSourceLine::SetIcon(Task<Ptr<Sprite>> sprite) {
  SetIcon(nullptr, Color::White);
  const int version = _iconVersion;
  const Ptr<Sprite> loaded = co_await sprite;
  if (Alive() && version == _iconVersion) SetIcon(loaded, Color::White);
}
