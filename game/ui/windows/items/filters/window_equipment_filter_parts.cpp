/*
 * Draws single options and tabs, and leaves the choice itself to the window. An option gets its
 * content from SetType, SetRarity or SetGrade, which pick the visible parts through Show. Its
 * state comes separately from SetState or SetLootState, and can be set again without touching the
 * content. A tab builds on the ItemUICategoryToggle of its object and turns that toggle's category
 * into one of the loot filter.
 */
#include "game/ui/windows/items/filters/window_equipment_filter_parts.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/pickups/loot_filter.hpp"
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"

REGISTER_TYPE(Window_EquipmentFilter_Option);
REGISTER_TYPE(Window_EquipmentFilter_LootTab);

void Window_EquipmentFilter_Option::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("icon", _icon, Fill::Required);
  f("swatch", _swatch, Fill::Required);
  f("stars", _stars, Fill::Required);
  f("label", _label, Fill::Required);
  f("count", _count, Fill::Required);
  f("selected", _selectedGroup, Fill::Required);
  f("partial", _partial, Fill::Required);
  f("lock", _lock, Fill::Required);
  f("emptyAlpha", _emptyAlpha);
  f("partialAlpha", _partialAlpha);
}

void Window_EquipmentFilter_Option::Show(bool icon, bool swatch, int stars) {
  _icon->Object().SetActive(icon);
  _swatch->Object().SetActive(swatch);
  // The label and the stars exclude each other: with 0 stars the label shows and each star is
  // hidden.
  _label->Object().SetActive(stars == 0);
  // With 3 stars, the children with an index below 3 are shown and the rest hidden.
  for (Transform* star : _stars->Children()) star->Object().SetActive(star->SiblingIndex() < stars);
}

void Window_EquipmentFilter_Option::SetType(Ptr<Sprite> icon, LocString name) {
  Show(true, false, 0);
  _icon->Show(std::move(icon));
  _label->Subscribe(std::move(name));
}

void Window_EquipmentFilter_Option::SetRarity(Color color, LocString name) {
  Show(false, true, 0);
  // The swatch is opaque even if the style's colour is translucent.
  _swatch->SetTint(color.WithAlpha(1));
  _label->Subscribe(std::move(name));
}

void Window_EquipmentFilter_Option::SetGrade(int stars) { Show(false, false, stars); }

void Window_EquipmentFilter_Option::SetState(bool selected, int count) {
  // Must come first: it hides the count and sets the alpha to 1, both of which may be overridden
  // below.
  SetLootState(selected, false);
  _count->Object().SetActive(true);
  _count->SetText(std::to_string(count));
  // Only an unselected option fades when no item would match. A selected one keeps its full alpha
  // even at a count of 0.
  if (!selected && count == 0) _canvasGroup->SetAlpha(_emptyAlpha);
}

void Window_EquipmentFilter_Option::SetLootState(bool on, bool partial) {
  _selectedGroup->Object().SetActive(on || partial);
  // A partial option shows the same selection group as one that is on, but fainter, at 0.4 by
  // default.
  _selectedGroup->SetAlpha(partial ? _partialAlpha : 1);
  _partial->SetActive(partial);
  _count->Object().SetActive(false);
  // Clears the fading that an earlier SetState may have left.
  _canvasGroup->SetAlpha(1);
}

void Window_EquipmentFilter_Option::SetLocked(bool locked) {
  _lock->SetActive(locked);
  _button->SetInteractable(!locked);
}

void Window_EquipmentFilter_LootTab::Describe(Fields& f) {
  f("tab", _tab, Fill::Self);
  f("label", _label, Fill::Required);
  f("badge", _badge, Fill::Required);
  f("badgeCount", _badgeCount, Fill::Required);
}

UiToggle& Window_EquipmentFilter_LootTab::Toggle() const { return _tab->Toggle(); }
// The window puts this key into its title and hint, so they name the category just as the tab's
// label does.
const LocString& Window_EquipmentFilter_LootTab::Name() const { return _label->Key(); }

std::optional<ItemCategory> Window_EquipmentFilter_LootTab::Category() const {
  return LootFilter::CategoryOf(_tab->Category());
}

void Window_EquipmentFilter_LootTab::ShowDisabledCount(int count) {
  _badge->SetActive(count > 0);
  _badgeCount->SetText(std::to_string(count));
}
