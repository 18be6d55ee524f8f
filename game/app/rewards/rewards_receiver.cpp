/*
 * Books rewards and items into the save of the current hero and returns views of what he got,
 * which a window can then show. Rewards pass through Grant, and their item part through GrantItem
 * and ReceiveItemRandomized, which rolls durability and modifiers; existing equipment keeps the
 * traits it has. Granting comes before the wait for a window, so a cancelled wait takes nothing
 * back. Settings given to WithConfig are kept until a window is configured with them.
 */
#include "game/app/rewards/rewards_receiver.hpp"

#include "engine/core/random.hpp"
#include "game/app/rewards/hero_at_ease.hpp"
#include "game/app/rewards/merge_received.hpp"
#include "game/app/rewards/window_received_item.hpp"
#include "game/items/definitions/currency_as_item_data.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/inventory/item_source_analytics.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/level_points.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

namespace {
CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }

// Adds a stack if the hero has none of this item, so that later calls find it by its guid. Raising
// the count is left to the caller.
InventoryItemStackable& StackOf(const ItemData& item) {
  StackablesCollection& stacks = Hero().Inventory.Stackables;
  for (auto& stack : stacks.Items())
    if (stack.DataGuid == item.Guid()) return stack;
  return stacks.Add(MakeItem<InventoryItemStackable>(item.Guid()));
}

Ptr<IInventoryItem> ReceiveSingleItem(ItemData& item, int count) {  // neither equipment nor money
  Hero().Progress.EverReceivedItems[item.Guid()].State = true;
  if (As<StackableItem>(&item)) {
    InventoryItemStackable& stack = StackOf(item);
    stack.Count += count;
    // The view gets the received count beside the stack, which may hold more: with 10 held and 3
    // received, the stack has 13 and the view is given 3.
    return StoreItemAsInventoryItem::ReceivedCount(stack, count);
  }
  // Unlike a stackable item, this one gets a new record at each call. The count goes into it if
  // its view keeps one.
  auto view = StoreItemAsInventoryItem::GetOrCreate(&Hero().Inventory.Other.Add(MakeItem<InventoryItem>(item.Guid())));
  if (auto counted = view->Count()) *counted += count;
  return view;
}

// Stores the piece with its durability alone. The callers add modifiers or copied traits, and then
// call Welcome.
Ptr<IInventoryItem> AddEquipment(const ItemData& item, float durability) {
  auto stored = MakeItem<InventoryItemEquipment>(item.Guid());
  stored->Durability = durability;
  Hero().Inventory.Equipment.Add(stored);
  return StoreItemAsInventoryItem::GetOrCreate(stored);
}

// Both callers do this last, when the piece has its traits. Rare pieces are locked in the
// inventory, except those for an errand.
void Welcome(IInventoryItem& equipment) {
  if (ItemSource::StampNew(equipment)) ItemSourceAnalytics::Received(equipment);
  if (equipment.IsRareItem() && !IsForErrand(equipment)) *equipment.IsLockedInTheInventory() = true;
}

// `to` must have an experience level, and also modifiers and tags if `from` has them.
void CopyTraits(const IInventoryItem& from, IInventoryItem& to) {
  if (auto modifiers = from.Modifiers()) InventoryExtensions::CopyModifiers(*modifiers, *to.Modifiers());
  if (auto tags = from.StringTags()) InventoryExtensions::CopyTags(*tags, *to.StringTags());

  // Experience is copied exactly if it is known. A view that tells just a level gets the
  // experience calculated for that level.
  ExperienceLevel& level = *to.ExperienceLevel();
  if (auto given = from.ExperienceLevel())
    level.Experience = given->Experience;
  else if (auto givenLevel = from.Level())
    level.Experience = level.CalculateExperience(*givenLevel);
}
}  // namespace

// Rewards

RewardsReceiver::Items RewardsReceiver::Receive(std::span<const Reward> rewards) {
  Items received;
  // Everything is granted before merging, so the result may be shorter than `rewards` and in
  // another order.
  for (const Reward& reward : rewards) Grant(reward, received);
  return MergeReceived(received);
}

void RewardsReceiver::Grant(const Reward& reward, Items& received) {
  PlayerRecord& player = Hero().Progress.Player;
  // Each entry gets only its own part of the reward. If it also had the reward's money, MergeReceived would treat it as
  // money.
  auto listAs = [&](auto Reward::*part, const auto& got) {
    Reward shown;
    shown.*part = got;
    received.push_back(Make<RewardAsInventoryItem>(shown));
  };
  auto list = [&](auto Reward::*part) { listAs(part, reward.*part); };
  if (reward.Item) GrantItem(reward, received);
  if (reward.Currency) {
    Hero().Wallet[reward.Currency->Currency].Amount += reward.Currency->Amount;
    list(&Reward::Currency);
  }
  if (reward.Exp) {
    // The difference is what he really gained. If the cap stops him at 1000 and he had 900, a
    // reward of 300 is listed as 100; at 1000 it isn't listed.
    const int before = player.Level.Experience;
    player.Level.AddExperience(*reward.Exp);
    const int learned = player.Level.Experience - before;  // less, or nothing, at his level cap
    // PlayerStats gives the points of new levels, but it doesn't exist while the hero's scene is being loaded.
    if (!Facade::Player) GiveLevelPoints(before, before + learned);
    if (learned > 0) listAs(&Reward::Exp, learned);
  }
  if (reward.StatsPoints) {
    player.Stats.FreePoints += *reward.StatsPoints;
    list(&Reward::StatsPoints);
  }
  if (reward.MasteryPoints) {
    player.Masteries.FreePoints += *reward.MasteryPoints;
    list(&Reward::MasteryPoints);
  }
  if (reward.NonItem) reward.NonItem->Receive(reward, received);
}

void RewardsReceiver::GrantItem(const Reward& reward, Items& received) {
  if (auto money = reward.Item.As<CurrencyAsItemData>()) {
    // Money given as an item adds nothing without a count, whereas other items then count as one.
    Hero().Wallet[money->CurrencyType()].Amount += reward.ItemsCount.value_or(0);
    received.push_back(Make<RewardAsInventoryItem>(Reward(reward.Item, reward.ItemsCount)));
    return;
  }
  // Equipment doesn't stack, so a count of 3 makes three calls, each with its own rolls. For other
  // items it makes one call that receives all 3.
  const int count = reward.ItemsCount.value_or(1), pieces = reward.Item.As<EquipmentData>() ? count : 1;
  for (int i = 0; i < pieces; ++i)
    received.push_back(ReceiveItemRandomized(*reward.Item, count, reward.ItemDurability, reward.ForceModifiersRating));
}

Ptr<IInventoryItem> RewardsReceiver::ReceiveItemRandomized(ItemData& item, int count, std::optional<float> durability,
                                                           std::optional<ModifierRating> rating) {
  // A reward with nothing but a currency gives exactly one entry, so front() has something to
  // return.
  if (auto* money = As<CurrencyAsItemData>(&item))
    return Receive(Reward(CurrencyAmount{money->CurrencyType(), count})).front();
  if (!As<EquipmentData>(&item)) {
    auto view = ReceiveSingleItem(item, count);
    item.InitializeDrop(*view);
    return view;
  }
  auto* ring = As<RingData>(&item);
  // A ring with a drop list stands for one ring picked from it. The picked ring is stored, but the
  // modifiers and the drop setup below still come from `item`.
  const ItemData& picked = ring && !ring->RandomDrop().empty() ? *ring->PickRandom() : item;
  auto view = AddEquipment(picked, durability ? *durability : RandomizeDurability());
  item.TryApplyModifiersTo(*view, nullptr, rating);
  item.InitializeDrop(*view);
  Welcome(*view);
  return view;
}

// The second test is reached in the remaining 30 %, which gives 0.3 × 0.7 = 21 % for the lower
// half and 0.3 × 0.3 = 9 % for zero. Tests and values take separate draws, so a call uses two or
// three numbers of the stream.
float RewardsReceiver::RandomizeDurability(RandomStream* rnd) {
  constexpr float Likely = 0.7f;
  auto draw = [&] { return rnd ? float(rnd->Real()) : Random::Value(); };
  if (draw() < Likely) return Lerp(0.5f, 1, draw());
  if (draw() < Likely) return Lerp(0, 0.5f, draw());
  return 0;
}

// Items

RewardsReceiver::Items RewardsReceiver::Receive(IInventoryItem& item, RandomStream* rnd) {
  if (auto* reward = As<RewardAsInventoryItem>(&item)) return Receive(reward->Reward());
  const Ref<ItemData> data = item.Data();
  // An item without data grants nothing and gives an empty list.
  if (!data) return {};
  const int count = item.Count() ? item.Count()->Value() : 1;
  if (auto money = data.As<CurrencyAsItemData>()) return Receive(Reward(CurrencyAmount{money->CurrencyType(), count}));
  if (!data.As<EquipmentData>()) return {ReceiveSingleItem(*data, count)};

  // A known durability is kept; one is drawn only for an item that has none.
  auto copy = AddEquipment(*data, item.Durability() ? item.Durability()->Value() : RandomizeDurability(rnd));
  CopyTraits(item, *copy);
  Welcome(*copy);
  return {copy};
}

// The results of different items aren't merged here, unlike those of a list of rewards, and they
// keep the order of `items`.
RewardsReceiver::Items RewardsReceiver::Receive(const Items& items, RandomStream* rnd) {
  Items received;
  for (auto& item : items) Guarded([&] { std::ranges::move(Receive(*item, rnd), std::back_inserter(received)); });
  return received;
}

// The window

IRewardsReceiver& RewardsReceiver::WithConfig(Any config) {
  _configs.push_back(std::move(config));
  return *this;
}

Task<RewardsReceiver::Items> RewardsReceiver::ReceiveWithConfirmationWindow(std::vector<Reward> rewards) {
  co_return co_await ShowReceived(Receive(rewards), Showing::AtOnce, 0);
}

Task<RewardsReceiver::Items> RewardsReceiver::ReceiveWithConfirmationWindow(Items items) {
  co_return co_await ShowReceived(Receive(items), Showing::AtOnce, 0);
}

Task<RewardsReceiver::Items> RewardsReceiver::ShowReceived(Items received, Showing when, double delay) {
  if (received.empty()) co_return received;
  // Loading comes before the wait for the hero. Once he is at ease, the window must open without
  // another pause, or several waiting callers could open theirs together.
  co_await WindowManager::PreloadWindowResourcesAsync(WindowOf<Window_ReceivedItem>);
  // If this throws Cancelled, no window opens, but what was granted stays. `delay` counts only in
  // this case.
  if (when == Showing::AtEase) co_await UntilHeroAtEase(delay);
  const auto window = WindowManager::CreateWindow(WindowOf<Window_ReceivedItem>);
  Configure(*window);
  window->Initialize(received);
  window->Open();
  co_await window->WaitForClosed();
  co_return received;
}

void RewardsReceiver::Configure(Window_ReceivedItem& window) {
  // Taking the settings out of the member keeps them from reaching a later window.
  const auto configs = std::exchange(_configs, {});
  window.ShowPreRegisterThanks(std::ranges::any_of(configs, [](const Any& config) {
    auto* text = config.As<std::string_view>();
    return text && *text == PreRegisterReward;
  }));
  // If several sounds were given, the first one counts.
  auto sound = std::ranges::find_if(configs, &Any::As<OverrideWindowOpenSfx>);
  if (sound != configs.end()) window.OpenSfx = sound->As<OverrideWindowOpenSfx>()->OpenSfxOverride;
}
