/*
 * Translates the authored rewards into the form of the week rules, where items and currencies are
 * plain strings, and turns bundles of those rules back into real rewards. Bounty() makes the
 * translated table on first use and keeps it until OnLoaded drops it. TryToRewards resolves the
 * strings against the items of this same table, so a bundle must come from keys that it knows.
 */
#include "game/dungeons/meta/dungeon_rewards_table.hpp"

#include <limits>

#include "engine/core/enum_names.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/items/definitions/item_data.hpp"

REGISTER_TYPE(DungeonRewardsTable);

namespace {
// The id of a currency is its enum name, which TryToReward reads back with EnumNamed; that of an
// item is its GUID as text.
RewardEntry ToLogic(const DungeonRewardsTable::Entry& entry) {
  const bool isItem = entry.Kind == RewardKind::Item;
  return {.Kind = entry.Kind,
          .Id = isItem ? DungeonRewardsTable::ItemKey(entry.Item) : std::string(EnumName(entry.Currency)),
          .Amount = entry.Amount};
}

std::shared_ptr<const BountyTable> MakeBounty(const std::vector<int>& thresholds,
                                              const std::vector<DungeonRewardsTable::Floor>& floors) {
  auto bounty = std::make_shared<BountyTable>();
  bounty->Thresholds = thresholds;
  // The nesting is kept, so indexes mean the same in both forms: Tiers[1][0] is the first tier of
  // floor 2.
  for (const auto& tiers : floors) {
    auto& bundles = bounty->Tiers.emplace_back();
    for (const auto& entries : tiers) {
      auto& bundle = bundles.emplace_back();
      std::ranges::transform(entries, std::back_inserter(bundle.Entries), &ToLogic);
    }
  }
  return bounty;
}
}  // namespace

// A length of 0 or less in the data counts as one day.
CycleSettings DungeonRewardsTable::Cycle() const { return {.LengthDays = std::max(_cycleLengthDays, 1)}; }

const std::shared_ptr<const BountyTable>& DungeonRewardsTable::Bounty() const {
  if (!_bounty) _bounty = MakeBounty(_thresholds, _floors);
  return _bounty;
}

std::string DungeonRewardsTable::ItemKey(const Ptr<ItemData>& item) {
  return item ? item->Guid().ToString() : std::string();
}

// An item that occurs in several entries takes one slot, and entries without an item are left out.
// The table is built anew on each call.
Table<std::string, Ptr<ItemData>> DungeonRewardsTable::ItemsByKey() const {
  Table<std::string, Ptr<ItemData>> items;
  for (const Floor& tiers : _floors)
    for (const Bundle& entries : tiers)
      for (const Entry& entry : entries)
        if (entry.Kind == RewardKind::Item && entry.Item) items[ItemKey(entry.Item)] = entry.Item;
  return items;
}

std::optional<Reward> DungeonRewardsTable::TryToReward(const RewardEntry& entry) const {
  // The rules count in 64 bits, rewards in int. An amount of 3,000,000,000 is capped at
  // 2,147,483,647 instead of wrapping round.
  const int amount = int(std::min<int64_t>(entry.Amount, std::numeric_limits<int>::max()));
  if (entry.Kind == RewardKind::Currency) {
    const auto currency = EnumNamed<CurrencyType>(entry.Id);
    return currency ? std::optional<Reward>(CurrencyAmount{*currency, amount}) : std::nullopt;
  }
  const auto items = ItemsByKey();
  const Ptr<ItemData>* item = items.Find(entry.Id);
  return item ? std::optional<Reward>(Reward(*item, amount)) : std::nullopt;
}

// All or nothing: the first entry that can't be resolved ends the loop and discards the rewards
// gathered so far, so a caller can't pay out part of a bundle. One call therefore adds at most one
// problem, and an empty bundle gives nullopt without adding one.
std::optional<std::vector<Reward>> DungeonRewardsTable::TryToRewards(const RewardBundle& bundle,
                                                                     std::vector<std::string>* problems) const {
  std::vector<Reward> rewards;
  for (const RewardEntry& entry : bundle.Entries) {
    auto reward = TryToReward(entry);
    if (!reward) {
      if (problems) problems->push_back(fmt::format("{} '{}' cannot be resolved", EnumName(entry.Kind), entry.Id));
      return std::nullopt;
    }
    rewards.push_back(*std::move(reward));
  }
  return rewards.empty() ? std::nullopt : std::optional(std::move(rewards));
}

void DungeonRewardsTable::Entry::Describe(Fields& f) {
  f("kind", Kind);
  f("item", Item);
  f("currency", Currency);
  f("amount", Amount);
}

void DungeonRewardsTable::Describe(Fields& f) {
  f("cycleLengthDays", _cycleLengthDays);
  f("thresholds", _thresholds);
  f("floors", _floors);
}

// The rules check the translated table first. Missing items are then sought in the authored
// entries, where the null reference is still visible. Messages count floors from 1 but tiers and
// entries from 0, so the very first entry is "floor 1 tier 0 entry 0".
void DungeonRewardsTable::Validate(Checker& check) const {
  std::vector<std::string> problems;
  BountyTable::Validate(Bounty().get(), problems);
  for (size_t floor = 0; floor < _floors.size(); ++floor)
    for (size_t tier = 0; tier < _floors[floor].size(); ++tier)
      for (size_t i = 0; i < _floors[floor][tier].size(); ++i)
        if (const Entry& entry = _floors[floor][tier][i]; entry.Kind == RewardKind::Item && !entry.Item)
          problems.push_back(fmt::format("floor {} tier {} entry {}: item reference is missing", floor + 1, tier, i));
  for (const std::string& problem : problems) check.Problem("has a mistake: " + problem);
}
