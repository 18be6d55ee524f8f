/*
 * Shows the number of enabled loot options and opens the filter window in its loot mode. It keeps
 * no choice of its own: a change of any LootFilter option leads to Refresh, wherever the change
 * was made.
 */
#include "game/ui/windows/items/filters/loot_filter_button.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/filters/window_equipment_filter.hpp"

REGISTER_TYPE(LootFilterButton);

void LootFilterButton::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("badge", _badge, Fill::Required);
  f("badgeCount", _badgeCount, Fill::Required);
}

void LootFilterButton::OnCreated() {
  _button->Clicked.Add(this, &LootFilterButton::Open);
  for (auto* option : LootFilter::AllOptions()) option->ValueChanged.Add(this, [this](const auto&) { Refresh(); });
  Refresh();
}

void LootFilterButton::Refresh() {
  // Unlike the badge of ItemFilterBar, this one stays visible even when the count is 0.
  _badge->SetActive(true);
  _badgeCount->SetText(std::to_string(LootFilter::EnabledCount()));
}

Task<> LootFilterButton::Open() {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_EquipmentFilter>);
  window->InitializeLoot();
}
