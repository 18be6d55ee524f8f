// The loot mode of the filter window, in which the player edits the LootFilter.
#include <algorithm>

#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/ui/windows/items/filters/window_equipment_filter.hpp"
#include "game/ui/windows/items/filters/window_equipment_filter_parts.hpp"

static bool IsOptionOn(const ObservableProperty<bool>* option) { return option->Value(); }

// Uses neither _filter nor _items: the options read and write the LootFilter settings directly. A
// changed setting calls RefreshLoot, which updates the options, the reset button and the tabs.
void Window_EquipmentFilter::InitializeLoot() {
  _nothingOffered->SetActive(false);
  _typesSection->SetActive(false);
  _lootTabsSection->SetActive(true);

  // All tabs have the same options. They stay when the tab changes, and so does a gamepad's focus.
  for (auto rarity : LootFilter::Rarities()) {
    // Finds this rarity's setting for whichever category is asked for, so one option can serve
    // every tab.
    auto flagOf = [rarity](ItemCategory category) { return &LootFilter::Enabled(category, *rarity); };
    SpawnLoot(*_raritiesContainer, {this, flagOf}, LootFilter::IsLocked(rarity))
        .SetRarity(rarity->GradientColor(), rarity->StyleName());
  }
  for (int grade : LootFilter::Grades) {
    auto flagOf = [grade](ItemCategory category) { return &LootFilter::Enabled(category, grade); };
    SpawnLoot(*_gradesContainer, {this, flagOf}, LootFilter::IsLocked(grade)).SetGrade(grade);
  }

  for (auto tab : _lootTabs) {
    tab->Toggle().Changed.Add(this, [this, tab](bool isOn) {
      if (isOn) SelectLootTab(*tab);
    });
    // A tab that is already on is selected at once. This sets _lootTab, which the options need to
    // find their flags, and it comes after they are spawned so that they get their first state.
    if (tab->Toggle().IsOn()) SelectLootTab(*tab);
  }
  // On the tab of all categories one click can change several settings, and each change refreshes
  // the window.
  for (auto* option : LootFilter::AllOptions()) option->ValueChanged.Add(this, [this](const auto&) { RefreshLoot(); });
  _reset->Clicked.Set(this, [] { LootFilter::EnableAll(); });
  _done->Clicked.Set(this, [this] { Close(); });
  FitFrame();
}

Window_EquipmentFilter_Option& Window_EquipmentFilter::SpawnLoot(Transform& container, FlagOf flagOf, bool locked) {
  auto& option = NewOption(container);
  option.SetLocked(locked);
  option.Button().Clicked.Add(this, [this, flagOf] {
    const auto flags = FlagsOfTab(flagOf);
    // Decided before any flag is written. If the flags are on, off, on, the click turns all of
    // them on; only when all are on does it turn all of them off.
    const bool wasOn = std::ranges::all_of(flags, &IsOptionOn);
    for (auto* flag : flags) *flag = !wasOn;
  });
  _refreshOptions.Add(&option, [this, flagOf](Window_EquipmentFilter_Option& shown) {
    const auto flags = FlagsOfTab(flagOf);
    const bool isOn = std::ranges::all_of(flags, &IsOptionOn);
    // Flags on, off, on count as partial, while all off is neither on nor partial. A single flag
    // can't be partial.
    shown.SetLootState(isOn, !isOn && std::ranges::any_of(flags, &IsOptionOn));
  });
  return option;
}

LootFilter::OptionList Window_EquipmentFilter::FlagsOfTab(const FlagOf& flagOf) const {
  // The tab is looked up at each call, so an option follows a change of tab without being rebuilt.
  // A tab with a category yields one flag, the tab of all categories one for each category.
  if (const auto category = _lootTab->Category()) return {flagOf(*category)};
  LootFilter::OptionList flags;
  for (ItemCategory category : LootFilter::Categories) flags.push_back(flagOf(category));
  return flags;
}

void Window_EquipmentFilter::SelectLootTab(Window_EquipmentFilter_LootTab& tab) {
  // Must be set before RefreshLoot, because the options read their flags through it.
  _lootTab = &tab;
  if (tab.Category()) {
    _title->Subscribe(MasterText("loot-filter-category-title", tab.Name()));
    _lootHint->Subscribe(MasterText("loot-filter-hint-category", tab.Name()));
  } else {
    _title->Subscribe(MasterText("loot-filter"));
    _lootHint->Subscribe(MasterText("loot-filter-hint-all"));
  }
  RefreshLoot();
}

void Window_EquipmentFilter::RefreshLoot() {
  _refreshOptions.Raise();
  _reset->SetInteractable(LootFilter::HasDisabled());
  // The tab of all categories is given 0, which hides its badge.
  for (auto tab : _lootTabs) tab->ShowDisabledCount(tab->Category() ? LootFilter::DisabledCount(*tab->Category()) : 0);
}
