// A bundle of random rewards: money, bonus drops and some pieces of gear. Chests of the world add one to their loot.
#pragma once
#include <optional>
#include <vector>

#include "game/core/ranged_float.hpp"
#include "game/items/drops/drop_setting.hpp"
#include "game/items/reward.hpp"

class ItemDropSetRandomDrop;

class DonateChestData : public Asset {
 public:
  using Rewards = std::vector<Ptr<IInventoryItem>>;

  int Level() const { return _level; }
  Ref<DropSetting> EquipmentDropSetting() const { return _equipmentDropSetting; }

  Reward GetGold(RandomStream* rnd) const;
  Reward GetCrystals(RandomStream* rnd) const;
  DropSetting::Definitions GatherAvailableItems(std::optional<int> playerLevel) const;  // without one, at its own level
  // One seed always gives the same. `playerLevel` counts for the gear alone.
  Task<Rewards> GenerateRewards(std::optional<int> playerLevel, Ptr<SharedRandom> rnd,
                                DropSetting::Styles alreadyDropped = {}, Ref<ItemStyle> guaranteedGear = {}) const;

  void Describe(Fields& f) override;

 private:
  Rewards RollMoneyAndBonuses(RandomStream* rnd) const;

  int _level = 1;
  Ptr<DropSetting> _equipmentDropSetting;
  RangedFloat _itemsCountToDrop{2, 5};
  float _dropGoldScaler = 0;  // of the amount, and of the chances of the larger amounts
  RangedFloat _crystalsRange;
  int _sealsDropAttempts = 1;
  std::vector<Ptr<ItemDropSetRandomDrop>> _dropSets;
  float _teleportationScrollChance = 0;
};
