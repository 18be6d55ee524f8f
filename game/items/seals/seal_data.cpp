#include "game/items/seals/seal_data.hpp"

#include "game/core/random_picks.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(SealData);

std::vector<Ptr<SealData>> SealData::GetAvailableItemsToDrop() {
  std::vector<Ptr<SealData>> seals;
  for (auto& item : Facade::Items)
    if (auto seal = item.As<SealData>()) seals.push_back(seal);
  return seals;
}

Ptr<SealData> SealData::Drop(RandomStream* rnd) {
  return RandomOrDefault(
      GetAvailableItemsToDrop(), [](auto& seal) { return seal->DropProbability(); }, rnd);
}

StatLines SealData::GetSources() const {
  return {MasterText("Chests"), MasterText("Dungeons"), MasterText("Defeat Enemies")};
}
