/*
 * The bar and the window share one filter object. A toggle in the window raises the filter's
 * Changed, on which the bar first counts its items again and then raises its own Changed.
 * Initialize must come before Refresh and Open, because both call _items.
 */
#include "game/ui/windows/items/filters/item_filter_bar.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/filters/window_equipment_filter.hpp"

REGISTER_TYPE(ItemFilterBar);

void ItemFilterBar::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("badge", _badge, Fill::Required);
  f("badgeCount", _badgeCount, Fill::Required);
  f("shownCount", _shownCount, Fill::Required);
}

void ItemFilterBar::OnCreated() {
  _button->Clicked.Add(this, &ItemFilterBar::Open);
  _filter->Changed.Add(this, [this] {
    Refresh();
    Changed.RaiseLogged();
  });
}

void ItemFilterBar::Initialize(ItemCategory category, Source items) {
  _category = category;
  _items = std::move(items);
  Refresh();
}

void ItemFilterBar::Refresh() {
  // The unfiltered list is fetched anew each time. With 3 of 10 items passing, the text is "3/10".
  const auto items = _items();
  const auto passing = std::ranges::count_if(items, [this](auto& item) { return Matches(*item); });
  _shownCount->SetText(fmt::format("{}/{}", passing, items.size()));
  _badge->SetActive(IsActive());
  _badgeCount->SetText(std::to_string(_filter->ActiveCount()));
}

Task<> ItemFilterBar::Open() {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_EquipmentFilter>);
  // The window gets the list as it is now, so its counts don't follow items that come or go later.
  window->Initialize(_filter, _items(), _category);
}
