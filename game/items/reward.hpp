// Something that the hero is given, by a quest, a chest or a letter. IRewardsReceiver grants it.
#pragma once
#include <optional>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/data/checker.hpp"
#include "game/items/modifiers/modifier_rating.hpp"
#include "game/save/schema/economy/wallet.hpp"

class DataReader;
class DataWriter;
class IInventoryItem;
class ItemData;
class JsonNode;
class NonItemReward;

void ReadValue(CurrencyAmount& to, const JsonNode& from, DataReader& reader);  // [50, "Gold"]
void WriteValue(const CurrencyAmount& from, DataWriter& writer);

// Every field that is set is granted, but a preview (RewardAsInventoryItem) shows only one of them: use a list of
// rewards for several kinds.
struct Reward {
  Reward() = default;
  template <std::derived_from<ItemData> T> Reward(Ptr<T> item, std::optional<int> count = {})
      : Item(std::move(item)), ItemsCount(count) {}
  Reward(CurrencyAmount currency) : Currency(currency) {}

  Ptr<ItemData> Item;
  std::optional<float> ItemDurability;                 // of equipment; by default a random one
  std::optional<int> ItemsCount;                       // by default 1, but 0 for a CurrencyAsItemData
  std::optional<ModifierRating> ForceModifiersRating;  // of equipment
  std::optional<CurrencyAmount> Currency;
  std::optional<int> Exp, StatsPoints, MasteryPoints;
  Ptr<NonItemReward> NonItem;

  void Describe(Fields& f);
};

// A reward that grants itself.
class NonItemReward : public Asset {
 public:
  // Grants the reward in the hero's save. May add items to `received`, which show the player what he got.
  virtual void Receive(const Reward& originReward, std::vector<Ptr<IInventoryItem>>& received) = 0;
};

// An amount of one resource, such as the cost of a repair or a recipe.
struct ResourceCount {
  Ptr<ItemData> Resource;
  int Count = 0;
  void Describe(Fields& f) {
    f("resource", Resource, Fill::Required);
    f("count", Count);
  }
  void Validate(Checker& check) const { check.Expect(Count > 0, "asks for none of it"); }
};
