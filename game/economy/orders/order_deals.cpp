#include "game/economy/orders/order_deals.hpp"

#include "game/core/random_picks.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/reward.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

static CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }

// Just after midnight a window may still show yesterday's orders, and their quests are gone.
static bool IsOpen(const MerchantOrder& order) {
  return !order.IsCompleted() && order.Board->TimeUntilUpdate() > TimeSpan();
}

// Some places have room for only one chest, so a merchant's orders lead to another place each time, until he has used
// all that he knows.
static std::string ChoosePlace(const MerchantDataOrders& board) {
  const auto known = board.OrderLocationsOnMap();
  std::vector<std::string> places(known.begin(), known.end());
  for (auto& quest : Hero().Progress.MerchantOrdersQuests().Items())
    if (MerchantOrderCache& earlier = quest.MerchantOrderCache;
        earlier.MerchantGuid().Value() == board.Guid().ToString())
      std::erase(places, earlier.OrderLocationOnMap().Value());
  if (places.empty()) places.assign(known.begin(), known.end());
  return RandomOrDefault(places);
}

static void SetUp(MerchantOrderCache& cache, const MerchantOrder& order) {
  cache.QuestCombinedGuid() = order.QuestCombinedGuid();
  cache.OrderGuid() = order.OrderGuid;
  cache.MerchantGuid() = order.MerchantGuid();
  cache.MerchantLocationOnMap() = order.Board->MerchantLocationOnMap();
  cache.OrderLocationOnMap() = ChoosePlace(*order.Board);
}

void OrderDeals::Accept(const MerchantOrder& order) {
  if (!order.CanAccept() || order.IsAccepted() || !IsOpen(order)) return;
  order.Cache->IsAccepted = true;
  MerchantOrderQuest& quest = Hero().Progress.MerchantOrdersQuests()[order.QuestCombinedGuid()];
  quest.LastUpdatedAd = order.Board->MerchantCache().LastUpdatedAd.Value();
  SetUp(quest.MerchantOrderCache, order);
  MarkActive(quest.FindItem);
}

static void CompleteQuest(const MerchantOrder& order) {
  MerchantOrderQuest& quest = Hero().Progress.MerchantOrdersQuests()[order.QuestCombinedGuid()];
  MarkCompleted(quest.FindItem);
  MarkCompleted(quest.DeliverItem);
  MarkCompleted(quest);
}

bool OrderDeals::IsBought(const IInventoryItem& item) {
  const bool isOfShopChest =  // not for stacks, whose pieces may be from anywhere
      !item.Data<StackableItem>() && ItemSource::KindOf(item.StringTags()) == ItemSource::ShopChest;
  return isOfShopChest || item.HasTag(InventoryItemTags::MerchantGuid);
}

bool OrderDeals::Deliver(const MerchantOrder& order, IInventoryItem& item) {
  const auto selected = item.SelectedCount();
  const int count = selected ? selected->Value() : 1;
  const bool isWanted = IsOpen(order) && count > 0 && count <= order.RemainingRequiredCount().value_or(1);
  if (!isWanted || IsBought(item) || !order.IsMatches(item) || !InventoryExtensions::Holds(Hero().Inventory, item))
    return false;

  const int price = order.GetPrice(&item);
  InventoryExtensions::RemoveConcreteItems(Hero().Inventory, item);
  order.Cache->SoldCount += count;
  if (order.RemainingRequiredCount().value_or(0) <= 0) order.Cache->Completed = true;
  if (order.IsAccepted()) CompleteQuest(order);
  Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::vector{Reward({CurrencyType::Gold, price})}).Detach();
  return true;
}
