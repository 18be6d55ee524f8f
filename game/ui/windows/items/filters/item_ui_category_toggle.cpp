/*
 * Switches a tab's look with its toggle: the selected and active objects show while it is on, the
 * normal one while it is off.
 */
#include "game/ui/windows/items/filters/item_ui_category_toggle.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"

REGISTER_TYPE(ItemUICategoryToggle);

void ItemUICategoryToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("category", _category);
  f("selected", _selected, Fill::Required);
  f("normal", _normal, Fill::Required);
  f("active", _active, Fill::Required);
}

void ItemUICategoryToggle::OnCreated() {
  _toggle->Changed.Add(this, &ItemUICategoryToggle::UpdateUI);
  // Gives the tab the look of its starting state, without waiting for a first change.
  UpdateUI(_toggle->IsOn());
}

void ItemUICategoryToggle::UpdateUI(bool isOn) {
  _selected->SetActive(isOn);
  _active->SetActive(isOn);
  _normal->SetActive(!isOn);
}
