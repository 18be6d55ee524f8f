/*
 * Builds the pages that show a chest's contents and their odds. Show opens the window and starts
 * Initialize, which writes the ranges, empties both holders and goes through the effective chances
 * in reverse. Every chance gets a label in _rarityHolder. The items of a high tier get a page of
 * their own, while those of the common tiers are gathered for one shared page, added after the
 * loop. Pages for the additional items come last. Each page fills itself with rows while this work
 * goes on.
 */
#include "game/ui/windows/shop/odds/window_probabilities.hpp"

#include <algorithm>

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/shop/odds/window_probabilities_category_page.hpp"
#include "game/ui/windows/shop/odds/window_probabilities_pity_info_page.hpp"

REGISTER_TYPE(Window_Probabilities);

namespace {
using Definitions = DropSetting::Definitions;

// Returns the definitions as items that can be shown. If `style` is given, all have the look of that tier.
Window_ProbabilitiesCategoryPage::Items ViewsOf(const Definitions& definitions, Ref<ItemStyle> style = {}) {
  Window_ProbabilitiesCategoryPage::Items views;
  for (auto& definition : definitions) {
    const auto view = Make<ItemDataAsInventoryItem>(definition);
    // The page of a single tier passes its style, so an item is shown as it would look in that
    // tier. The shared page passes none, and its items keep their own look.
    if (style) view->SetItemStyleOverride(style);
    views.push_back(view);
  }
  return views;
}

RarityHeader HeaderOf(const RarityChance& chance) {
  return {chance.Rarity->StyleName(), chance.Chance, chance.Rarity->BackgroundColor()};
}

// Whether the tier is one of the common ones, which share a page.
bool IsCommon(Ref<ItemStyle> style) {
  // A tier other than these three gets a separate page and may add a line about its pity.
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  return style == styles.Normal() || style == styles.Magic() || style == styles.Rare();
}

void ShowRange(UILocalizedLabel& label, RangedFloat range) {
  // Both ends are written even when they are equal: 3 to 5 reads "3 - 5", and 4 to 4 reads "4 -
  // 4".
  label.SetText(fmt::format("{} - {}", NumberText(range.MinValue, "0"), NumberText(range.MaxValue, "0")));
}
}  // namespace

void Window_Probabilities::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("countLabel", _countLabel, Fill::Required);
  f("goldCountLabel", _goldCountLabel, Fill::Required);
  f("crystalsCountLabel", _crystalsCountLabel, Fill::Required);
  f("holder", _holder, Fill::Required);
  f("pageTemplate", _pageTemplate, Fill::Required);
  f("pityInfoPage", _pityInfoPage, Fill::Required);
  f("rarityHolder", _rarityHolder, Fill::Required);
  f("rarityTemplate", _rarityTemplate, Fill::Required);
}

Task<> Window_Probabilities::Show(Ptr<DonateChestData> chestData) {
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_Probabilities>);
  // Detached, so Show does not wait until all the pages have been added.
  window->Initialize(chestData).Detach();
}

void Window_Probabilities::ShowRanges(const DonateChestData& chest) {
  _title->Subscribe(LocString("Master", "Contains", chest.Title()));
  ShowRange(*_countLabel, chest.ItemsCountToDrop());
  ShowRange(*_goldCountLabel, chest.GoldRange());
  ShowRange(*_crystalsCountLabel, chest.CrystalRange());
}

Window_ProbabilitiesCategoryPage& Window_Probabilities::AddPage() {
  return Clone(*_pageTemplate, Place::Under(*_holder));
}

Task<> Window_Probabilities::Initialize(Ptr<DonateChestData> chestData) {
  ShowRanges(*chestData);
  TransformExtensions::DestroyAllChild(*_holder);
  TransformExtensions::DestroyAllChild(*_rarityHolder);
  // Cloned before the other pages but kept inactive, because only the loop below finds out whether
  // any tier has limits to tell of.
  auto& pityPage = Clone(*_pityInfoPage, Place::Under(*_holder));
  pityPage.Initialize();
  pityPage.Object().SetActive(false);

  const Definitions available = chestData->GatherAvailableItems();
  auto chances = chestData->EquipmentDropSetting()->GetEffectiveChances(available);
  std::ranges::reverse(chances);
  std::vector<RarityHeader> commonHeaders;
  Definitions common;
  for (auto& chance : chances) {
    // The same definition can pass this filter for several tiers, and then it appears on the page
    // of each of them.
    const Definitions equipment = DropSetting::FilterEquipment(available, chance.Rarity);
    Clone(*_rarityTemplate, Place::Under(*_rarityHolder)).Initialize(HeaderOf(chance));
    if (IsCommon(chance.Rarity)) {
      commonHeaders.push_back(HeaderOf(chance));
      // The common tiers share a page, so a definition that fits both Normal and Magic must be
      // listed there once.
      for (auto& definition : equipment) AddUnique(common, definition);
      continue;
    }
    // Not awaited: the page adds its rows over the next frames, while this loop moves on to the
    // next tier.
    AddPage().Initialize({HeaderOf(chance)}, ViewsOf(equipment, chance.Rarity)).Detach();
    if (chance.DropLimits) pityPage.AddRarityInfo(chance, *chance.DropLimits);
    // Spreads the cloning of pages over frames. Common tiers skip this wait, as they have cloned
    // no more than a label.
    co_await Wait::NextFrame(this);
  }
  // Can only come after the loop, when the headers and items of all the common tiers are known.
  AddPage().Initialize(commonHeaders, ViewsOf(common)).Detach();
  // Without a line for some tier the page would hold just the general description, so it is
  // removed.
  if (pityPage.Any())
    pityPage.Object().SetActive(true);
  else
    pityPage.Object().Destroy();

  // A category has one chance for all its items, hence a single header. No style is passed, as
  // these items belong to no tier here.
  for (auto& category : chestData->GatherAdditionalItems())
    AddPage()
        .Initialize({{category.Title, category.Chance, category.BackgroundColor}}, ViewsOf(category.Items))
        .Detach();
}
