#include "game/ui/windows/shop/stock_purchase.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/sourced_rewards_receiver.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/amount/window_select_items_count.hpp"

// Each piece of equipment is given as it was shown, with its modifiers; everything else comes in one stack.
static StockPurchase::Goods GoodsOf(const Ptr<MerchantItemToSellAsInventoryItem>& offer, int purchases) {
  const MerchantItemToSell& entry = offer->MerchantItemToSell();
  const int units = purchases * entry.CountPerPurchase;
  if (offer->Data<EquipmentData>()) return StockPurchase::Goods(size_t(units), offer);
  return {::Make<PackRewardAsInventoryItem>(Reward(entry.Item), units)};
}

// Merchants don't accept marked items for their orders. A stack isn't marked: the hero may have found the rest of it.
static void MarkBought(const StockPurchase::Goods& goods, const MerchantData& merchant) {
  for (auto& item : goods)
    if (!item->Data<StackableItem>()) item->SetTag(InventoryItemTags::MerchantGuid, merchant.Guid().ToString());
}

// The goods are marked before they are shown, since the player may quit the game while he looks at them.
Task<StockPurchase::Goods> StockPurchase::Grant(Ptr<MerchantItemToSellAsInventoryItem> offer, int purchases,
                                                Ptr<MerchantData> merchant) {
  Goods goods = GoodsOf(offer, purchases);
  if (!merchant) co_return co_await Facade::RewardsReceiver->ReceiveWithConfirmationWindow(std::move(goods));
  SourcedRewardsReceiver receiver(*Facade::RewardsReceiver, ItemSource::Merchant, merchant->AssetName());
  Goods received = receiver.Receive(goods);
  MarkBought(received, *merchant);
  co_return co_await receiver.ShowReceived(std::move(received), Showing::AtOnce);
}

Task<StockPurchase::Goods> StockPurchase::Make(Ptr<MerchantItemToSellAsInventoryItem> offer,
                                               AssetRef<AudioEffect> paidSfx, Ptr<MerchantData> merchant) {
  const auto picker = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SelectItemsCount>);
  const auto count = co_await picker->Initialize(offer, Window_SelectItemsCount::Purpose::Purchase, true);
  if (!count) co_return Goods();
  if (!offer->CanBuy(*count)) {  // the stock has been renewed meanwhile
    Facade::Popup->ShowWarning(LocString("Master", "shop-restocked"));
    co_return Goods();
  }

  Wallet& wallet = Facade::Storage->CurrentCharacterStorage().Wallet;
  if (!wallet.TrySpendCurrencyWithSignal(*offer->Price() * float(*count))) co_return Goods();
  SoundManager::PlaySfx2D(paidSfx).Detach();
  offer->Purchased(*count);
  co_return co_await Grant(offer, *count, merchant);
}
