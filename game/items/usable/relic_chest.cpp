/*
 * Opens chests into seals: each chest rolls its own count, and the seals of all chests opened
 * together are handed over in one Unpack.
 */
#include "game/items/usable/relic_chest.hpp"

#include "game/items/seals/seal_data.hpp"

REGISTER_TYPE(RelicChest);

void RelicChest::ConsumeInternal(int countToUse) {
  std::vector<Reward> seals;
  // The count is rolled once per chest, in the initialiser of the inner loop. Two chests that roll
  // 2 and 3 ask for five seals.
  for (int chest = 0; chest < countToUse; ++chest)
    for (int left = _relicsCount.GetRandomInt(); left > 0; --left)
      if (auto seal = SealData::Drop()) seals.emplace_back(seal);
  Unpack(std::move(seals));
}

StatLines RelicChest::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {LocString("Items", "RelicChest Purpose", RoundToInt(_relicsCount.MinValue),
                                   RoundToInt(_relicsCount.MaxValue))});
}

StatLines RelicChest::GetSources() const {
  return {MasterText("Dungeons"), MasterText("Quests"), MasterText("Mystery Shop")};
}

void RelicChest::Describe(Fields& f) {
  ConsumableItem::Describe(f);
  f("relicsCount", _relicsCount);
}
