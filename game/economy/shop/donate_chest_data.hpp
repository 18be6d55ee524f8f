// A bundle of random rewards: money, bonus drops and some pieces of gear. The shop sells them, and chests of the world
// add one to their loot.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/math/color.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/drops/drop_setting.hpp"
#include "game/items/reward.hpp"

class ItemDropSetRandomDrop;
class Template;

class DonateChestData : public Asset {
 public:
  using Rewards = std::vector<Ptr<IInventoryItem>>;

  // A kind of item that may come besides the gear, for the window that discloses the odds.
  struct CategoryDropChance {
    DropSetting::Definitions Items;
    float Chance = 0;
    LocString Title;
    Color BackgroundColor;
  };

  int Level() const { return _level; }
  CurrencyAmount Price() const { return _price; }
  const LocString& Title() const { return _title; }
  RangedFloat ItemsCountToDrop() const { return _itemsCountToDrop; }
  RangedFloat GoldRange() const;
  RangedFloat CrystalRange() const { return _crystalsRange; }
  Ref<DropSetting> EquipmentDropSetting() const { return _equipmentDropSetting; }
  Ref<ItemStyle> FirstPurchaseGuarantee() const { return _firstPurchaseGuarantee; }
  bool OnlyPurchasesOpenThisChest() const { return _onlyPurchasesOpenThisChest; }
  std::string RngKey() const;  // names the chest's random stream in each hero's save

  // Gives the hero the contents, and then shows them in the chest's window. Ends when that opens. `pay` is called in
  // the same frame in which he gets them, so that no save has the price without the goods. If it returns false, he gets
  // nothing.
  Task<> Open(Ref<ItemStyle> guaranteedGear, std::string source, Callback<bool()> pay) const;
  Task<> Open(Callback<bool()> pay = nullptr) const;  // for chests that aren't bought
  Task<> OpenPurchased() const;

  Reward GetGold(RandomStream* rnd) const;
  Reward GetCrystals(RandomStream* rnd) const;
  // By default at the chest's own level.
  DropSetting::Definitions GatherAvailableItems(std::optional<int> playerLevel = {}) const;
  std::vector<CategoryDropChance> GatherAdditionalItems() const;
  // The rewards follow from the seed and from what the save knows of earlier drops. `playerLevel` only matters for the
  // gear.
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

  // Only for chests of the shop.
  CurrencyAmount _price;
  LocString _title;
  AssetRef<Template> _uiChestPrefab;  // with a UIChest
  Ptr<ItemStyle> _firstPurchaseGuarantee;
  bool _onlyPurchasesOpenThisChest = false;
};
