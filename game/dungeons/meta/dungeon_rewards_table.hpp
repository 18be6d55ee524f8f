// What a dungeon pays for the stars of a week: on each floor a bundle of rewards for each tier.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/table.hpp"
#include "game/dungeons/logic/week/bounty_table.hpp"
#include "game/dungeons/logic/week/cycle_math.hpp"
#include "game/items/reward.hpp"

class DungeonRewardsTable : public Asset {
 public:
  struct Entry {
    RewardKind Kind = RewardKind::Item;
    Ptr<ItemData> Item;  // this or the currency, depending on the kind
    CurrencyType Currency = CurrencyType::Gold;
    int64_t Amount = 1;

    void Describe(Fields& f);
  };
  using Bundle = std::vector<Entry>;
  using Floor = std::vector<Bundle>;  // by tier

  CycleSettings Cycle() const;
  const std::shared_ptr<const BountyTable>& Bounty() const;  // this table with keys instead of items, for the rules
  static std::string ItemKey(const Ptr<ItemData>& item);     // the key of an item in Bounty()
  Table<std::string, Ptr<ItemData>> ItemsByKey() const;      // all items of the table

  // Turns a bundle of the rules into rewards. Returns nullopt if it is empty, or if this table doesn't know one of its
  // entries, which is then added to `problems`.
  std::optional<std::vector<Reward>> TryToRewards(const RewardBundle& bundle,
                                                  std::vector<std::string>* problems = nullptr) const;

  void Describe(Fields& f) override;
  void OnLoaded() override { _bounty = nullptr; }
  void Validate(Checker& check) const override;

 private:
  std::optional<Reward> TryToReward(const RewardEntry& entry) const;

  int _cycleLengthDays = 7;
  std::vector<int> _thresholds{3, 6, 9};  // stars, by tier; a floor has 9
  std::vector<Floor> _floors;

  mutable std::shared_ptr<const BountyTable> _bounty;  // created on first use
};
