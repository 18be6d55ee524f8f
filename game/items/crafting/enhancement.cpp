/*
 * Finds out which items can be fed to a piece, picks some of them, and carries the enhancement
 * out. The constructor first fixes the units of the materials and then splits their experience by
 * what RoomOf allows. Price and WastesOre read that stored split, and CarryOut charges that price,
 * so later changes to the selection do not alter the cost. The materials are checked against the
 * inventory again before anything is paid.
 */
#include "game/items/crafting/enhancement.hpp"

#include <algorithm>

#include "game/items/definitions/item_rarity.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"

namespace {
std::vector<Ptr<EnhancementOreData>> OresRichestFirst() {
  auto ores = BonusDrops::All<EnhancementOreData>();
  std::ranges::stable_sort(ores, std::greater(), [](auto& ore) { return ore->Experience(); });
  return ores;
}

// Rounds down: 250 experience holds 2 units of 100. Ore worth nothing gives 0, which avoids a
// division by zero.
int UnitsWithin(int experience, const EnhancementOreData& ore) {
  return ore.Experience() > 0 ? experience / ore.Experience() : 0;
}

// A material without data or rarity counts as 0 stars, so AutoPick ranks it last.
int StarsOfMaterial(const IInventoryItem& item) {
  const auto data = item.Data();
  return data && data->Rarity() ? data->Rarity()->StarsCount() : 0;
}

// Returns a copy of the material with the number of units that is selected now. The player can still change that number
// in the list.
Ptr<IInventoryItem> WithUnitsFixed(const Ptr<IInventoryItem>& material) {
  const auto stored = material.As<StoreItemAsInventoryItem>();
  if (!stored || !stored->SelectedCount()) return material;
  const auto fixed = StoreItemAsInventoryItem::GetOrCreate(&stored->Item(), true);
  *fixed->SelectedCount() = stored->SelectedCount()->Value();
  return fixed;
}

// With 5 units selected and a count of only 3, this fails. A material without units or a count
// just has to be present.
bool IsStillIn(const Inventory& inventory, const IInventoryItem& material) {
  if (!inventory.Equipment.Find(material.Guid()) && !inventory.Stackables.Find(material.Guid())) return false;
  const auto units = material.SelectedCount(), count = material.Count();
  return !units || !count || units->Value() <= count->Value();
}
}  // namespace

bool Enhancement::IsMaterialFor(const IInventoryItem& item, const IInventoryItem& candidate) {
  auto isOn = [](IInventoryItem::Property<bool> flag) { return flag && flag->Value(); };
  // The candidate's category must be the item's own or lie below it: a sword takes a dagger, but a
  // dagger does not take a plain sword. Ore skips this test.
  const bool isOfAKind = candidate.ItemCategory().Is(item.ItemCategory()) || candidate.Data<EnhancementOreData>();
  return isOfAKind && candidate.Guid() != item.Guid() && !isOn(candidate.IsEquipped()) &&
         !isOn(candidate.IsLockedInTheInventory()) && !IsPromised(candidate);
}

int Enhancement::RoomOf(const IInventoryItem& item) {
  const auto level = item.ExperienceLevel();
  if (!level) return 0;
  // If the highest level allowed now needs 1000 experience and the item has 940, there is room for
  // 60.
  return std::max(level->CalculateExperience(level->MaxLevelInCurrentAscending()) - level->Experience, 0);
}

std::vector<Enhancement::Pick> Enhancement::AutoPick(Items candidates, int maxStars, size_t slots, int room) {
  auto starsOf = [&](const Pick& pick) { return StarsOfMaterial(*candidates[pick.Index]); };
  auto oreOf = [&](const Pick& pick) { return candidates[pick.Index]->Data<EnhancementOreData>(); };

  std::vector<Pick> picks;
  for (size_t i = 0; i < candidates.size(); ++i)
    if (StarsOfMaterial(*candidates[i]) <= maxStars && !IsForErrand(*candidates[i])) picks.push_back({i, 1});
  std::ranges::stable_sort(picks, std::greater(), starsOf);

  // Also true if there are no picks, and then the result is empty. A single pick that is not ore
  // is enough to drop all the ore.
  const bool isAllOre = std::ranges::all_of(picks, [&](const Pick& pick) { return bool(oreOf(pick)); });
  if (isAllOre)
    std::ranges::stable_sort(picks, std::greater(), [&](const Pick& pick) { return oreOf(pick)->Experience(); });
  else
    std::erase_if(picks, [&](const Pick& pick) { return bool(oreOf(pick)); });
  if (picks.size() > slots) picks.resize(slots);
  if (!isAllOre) return picks;

  for (Pick& pick : picks) {
    const auto count = candidates[pick.Index]->Count();
    // Each ore gets the room that the richer ones have left. With room for 250, one unit of 100
    // and ten of 20, the first pick gets 1 unit and the second 150 / 20 = 7, which leaves 10
    // unused.
    pick.Units = std::min(UnitsWithin(room, *oreOf(pick)), count ? count->Value() : 0);
    room -= pick.Units * oreOf(pick)->Experience();
  }
  std::erase_if(picks, [](const Pick& pick) { return pick.Units < 1; });
  return picks;
}

// With ores worth 100 and 20, an experience of 250 gives 2 of each. The last 10 are too little for
// a unit and are left out.
std::vector<Reward> Enhancement::OreWorth(int experience) {
  std::vector<Reward> worth;
  for (auto& ore : OresRichestFirst())
    if (const int units = UnitsWithin(experience, *ore); units >= 1) {
      worth.emplace_back(ore, units);
      experience -= units * ore->Experience();
    }
  return worth;
}

Enhancement::Enhancement(Ptr<IInventoryItem> item, Items materials) : _item(std::move(item)) {
  for (auto& material : materials) _materials.push_back(WithUnitsFixed(material));
  // Must use the members: `item` has been moved from, and only _materials has the fixed units.
  _split = EnhanceExperienceSplit::Calculate(_materials, RoomOf(*_item));
}

bool Enhancement::WastesOre() const {
  const auto ores = OresRichestFirst();
  // The threshold is at least 1, so an excess of 0 does not count as waste even if there are no
  // ores.
  return _split.OreExcessExp >= std::max(ores.empty() ? 0 : ores.back()->Experience(), 1);
}

bool Enhancement::CarryOut() const {
  CharacterStorage& hero = Facade::Storage->CurrentCharacterStorage();
  const auto level = _item->ExperienceLevel();
  const bool hasAll = std::ranges::all_of(_materials, [&](auto& each) { return IsStillIn(hero.Inventory, *each); });
  // Paying is the last condition, so gold is taken only when the other checks have passed.
  if (!level || !hasAll || !hero.Wallet.TrySpendCurrencyWithSignal(Price())) return false;

  for (auto& material : _materials) {
    const int experience = material->ExperienceAsEnhanceResource();  // read before the material is removed
    InventoryExtensions::RemoveConcreteItems(hero.Inventory, *material);
    level->AddExperience(experience);
  }
  // Done once after the loop, when all the experience has been added. The item must be equipment,
  // since its data is not checked here.
  _item->Data<EquipmentData>()->AddOrUpdateLevelUpModifiers(*_item);
  return true;
}
