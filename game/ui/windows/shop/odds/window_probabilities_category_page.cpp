/*
 * Fills a page with headers and with rows sorted by weight, the lightest first. Initialize sorts
 * _items once and starts the first InitialItemsToShow rows; Expand adds the rest from the same
 * sorted list. AddRows takes the total over all the items, not just those on view, so a row's
 * share is the same before and after expanding.
 */
#include "game/ui/windows/shop/odds/window_probabilities_category_page.hpp"

#include <algorithm>
#include <tuple>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/shop/odds/ui_probability_presenter.hpp"

REGISTER_TYPE(Window_ProbabilitiesCategoryPage);

void Window_ProbabilitiesCategoryPage::Describe(Fields& f) {
  f("headerHolder", _headerHolder, Fill::Required);
  f("headerRarityTemplate", _headerRarityTemplate, Fill::Required);
  f("holder", _holder, Fill::Required);
  f("rowTemplate", _rowTemplate, Fill::Required);
  f("expandButton", _expandButton, Fill::Required);
}

void Window_ProbabilitiesCategoryPage::OnCreated() {
  _expandButton->Clicked.Add(this, &Window_ProbabilitiesCategoryPage::Expand);
}

static auto RarestFirst(const Ptr<IInventoryItem>& item) {
  const auto definition = item->Data();
  // Stars are negated so that more of them come first among equal weights: 3 stars give -3, 1 star
  // gives -1, and an item without stars gives 1 and goes last. Category and asset name settle the
  // ties that remain.
  return std::tuple(UIProbabilityPresenter::WeightOf(*item), -ItemFlags::StarsOf(*item).value_or(-1),
                    -(definition ? definition->ItemCategory().Index() : -1),
                    definition ? std::string_view(definition->AssetName()) : std::string_view());
}

Task<> Window_ProbabilitiesCategoryPage::Initialize(std::vector<RarityHeader> headers, Items items) {
  TransformExtensions::DestroyAllChild(*_headerHolder);
  TransformExtensions::DestroyAllChild(*_holder);
  for (auto& header : headers) Clone(*_headerRarityTemplate, Place::Under(*_headerHolder)).Initialize(header);
  _items = std::move(items);
  std::ranges::sort(_items, {}, RarestFirst);
  // Six items fit without the button, so it appears from the seventh on.
  _expandButton->Object().SetActive(_items.size() > InitialItemsToShow);
  // This is no coroutine: the headers and the sorting are done when it returns, and the task
  // stands for the rows alone.
  return AddRows(0, InitialItemsToShow);
}

Task<> Window_ProbabilitiesCategoryPage::Expand() {
  _expandButton->Object().SetActive(false);
  return AddRows(InitialItemsToShow, _items.size());
}

Task<> Window_ProbabilitiesCategoryPage::AddRows(size_t from, size_t to) {
  float total = 0;
  for (auto& item : _items) total += UIProbabilityPresenter::WeightOf(*item);
  // The upper limit may exceed the list: with 4 items and a limit of 6 the loop stops after 4.
  for (size_t i = from; i < std::min(to, _items.size()); ++i) {
    Clone(*_rowTemplate, Place::Under(*_holder)).Initialize(_items[i], total);
    co_await Wait::NextFrame(this);
  }
}
