/*
 * Merges a pack's rewards into rows, shows them in an inventory scroll, and derives from the same
 * rows the subtitle, the modifiers note and the set bonus. Present drives all of this and is what
 * fills Subtitle, so it has to run before Subtitle is read. Clicks and selection in the scroll are
 * passed on through the component's own events. The bonus comes from the equipment among the rows:
 * the sets those pieces belong to are gathered, one completed set is chosen, and its mechanics
 * supply the text.
 */
#include "game/ui/windows/shop/packs/ui_pack_contents.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"

REGISTER_TYPE(UIPackContents);

namespace {
using Sets = std::vector<Ptr<EquipmentSetData>>;

// Lists each set once, in the order in which the pieces lead to it. Two pieces of the same set
// therefore give one entry.
Sets SetsWith(const std::vector<Ref<EquipmentData>>& pieces) {
  Sets sets;
  for (auto piece : pieces)
    if (const auto* itsSets = Facade::EquipmentSetsByEquipment.Find(piece))
      for (auto& set : *itsSets)
        if (!Contains(sets, set)) sets.push_back(set);
  return sets;
}

// Returns the equipment set that the pack completes, or null. Of several sets, returns the one with the most pieces in
// the pack.
Ptr<EquipmentSetData> CompletedBy(const std::vector<Ref<EquipmentData>>& pieces) {
  auto isInPack = [&](EquipmentData& piece) { return Contains(pieces, Ref<EquipmentData>(&piece)); };
  Ptr<EquipmentSetData> best;
  std::ptrdiff_t most = 0;
  for (auto& set : SetsWith(pieces)) {
    if (!set->IsComplete(isInPack)) continue;
    const auto count = std::ranges::count_if(set->Pieces(), [&](auto& piece) { return isInPack(*piece); });
    // On a tie the set found first stays. With counts of 3, 3 and 4 the first set is picked, the
    // second is passed over and the third replaces the first. A set with no piece in the pack is
    // never picked, since most starts at 0.
    if (count <= most) continue;
    most = count;
    best = set;
  }
  return best;
}

// "A · B · C"
LocString Joined(const std::vector<LocString>& parts) {
  // An empty list has no back(), and size() - 1 would wrap round to a huge index.
  if (parts.empty()) return {};
  LocString joined = parts.back();
  // The text takes two parts at a time, so it is built from the end: C, then B with C, then A with
  // that result. A single part is returned as it is.
  for (size_t i = parts.size() - 1; i > 0; --i) joined = LocString("Master", "joined-by-dot", parts[i - 1], joined);
  return joined;
}
}  // namespace

void UIPackContents::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Child);
  f("setBonusHolder", _setBonusHolder, Fill::Required);
  f("setBonus", _setBonus, Fill::Required);
  f("modifiersNote", _modifiersNote, Fill::Required);
}

void UIPackContents::OnCreated() {
  _scroll->Clicked.Add(this, [this](const UIInventoryScroll::Adapter& cell) {
    // Listeners get the item that the row provides for details, not the row itself. An item of
    // another type is passed on unchanged.
    const auto line = cell->Item.As<PackRewardAsInventoryItem>();
    ItemClicked.RaiseGuarded(line ? Ptr<IInventoryItem>(line->ForDetails()) : cell->Item);
  });
  _scroll->SelectedChanged.Add(this, [this](const UIInventoryScroll::Adapter& cell) {
    SelectedChanged.RaiseGuarded(cell ? cell->Item : nullptr);
  });
}

void UIPackContents::Present(std::span<const Reward> rewards, bool selectFirst) {
  const Items items = Merge(rewards);
  _scroll->OrderByName = false;
  _scroll->CanDeselect = !selectFirst;
  // The lambda keeps its own copy of the rows, since the local list is gone once Present returns.
  _scroll->ItemsDatabase = {this, [items] { return UIInventoryScroll::Items(items.begin(), items.end()); }};
  _scroll->Initialize(ItemCategory::Any).Detach();

  Subtitle = SubtitleOf(items);
  const bool hasGear = std::ranges::any_of(items, [](auto& item) {
    const ItemCategory category = item->ItemCategory();
    return category.Is(ItemCategory::Weapon) || category.Is(ItemCategory::Armour) || category.Is(ItemCategory::Jewelry);
  });
  _modifiersNote->SetActive(hasGear);
  ShowSetBonus(items);
}

UIPackContents::Items UIPackContents::Merge(std::span<const Reward> rewards) {
  std::vector<std::pair<Reward, int>> merged;
  for (const Reward& reward : rewards) {
    const int count = reward.ItemsCount.value_or(1);
    // A reward without an Item matches nothing and keeps a row of its own. Otherwise counts are
    // summed into the row of the first such reward, and a missing count is 1: counts of 2, none
    // and 3 give one row of 6.
    auto same = std::ranges::find_if(merged, [&](auto& row) { return reward.Item && row.first.Item == reward.Item; });
    if (same == merged.end())
      merged.emplace_back(reward, count);
    else
      same->second += count;
  }
  Items items;
  for (auto& [reward, count] : merged) items.push_back(Make<PackRewardAsInventoryItem>(reward, count));
  return items;
}

LocString UIPackContents::SubtitleOf(const Items& items) {
  // Counts units, not rows: a row of 10 ordinary items and a row of 2 legendary ones give a total
  // of 12 and 2 legendary.
  int total = 0, legendary = 0;
  for (auto& item : items) {
    total += item->Amount();
    if (item->ItemStyle() == Facade::ItemStylesCollection->Legendary()) legendary += item->Amount();
  }
  return legendary != 0 ? LocString("Master", "pack-items-count-legendary", total, legendary)
                        : LocString("Master", "pack-items-count", total);
}

void UIPackContents::ShowSetBonus(const Items& items) {
  std::vector<Ref<EquipmentData>> pieces;
  for (auto& item : items)
    if (const auto piece = item->Data<EquipmentData>(); piece && !Contains(pieces, piece)) pieces.push_back(piece);
  const auto set = CompletedBy(pieces);
  _setBonusHolder->SetActive(bool(set));
  if (!set) return;

  const auto setPieces = set->Pieces();
  // Finds a row to pass to the mechanics, which need an item for their stats. The search can't
  // fail: CompletedBy returns a set only if at least one of its pieces is in the pack, and those
  // pieces were taken from these same rows.
  const auto shown = std::ranges::find_if(items, [&](const Ptr<PackRewardAsInventoryItem>& item) {
    const auto piece = item->Data<EquipmentData>();
    return piece && std::ranges::any_of(setPieces, [&](auto& one) { return one.Get() == piece.Get(); });
  });
  std::vector<LocString> bonuses;
  for (auto& mechanic : set->Mechanics()) {
    if (!mechanic) continue;
    for (auto& line : mechanic->GetLocalizedStats(Ref<IInventoryItem>(*shown)))
      if (line.LocalizedString.IsSet()) bonuses.push_back(line.LocalizedString);
  }
  _setBonus->Subscribe(LocString("Master", "pack-set-bonus", set->Name(), Joined(bonuses)));
}
