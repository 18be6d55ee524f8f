// The one way in which the hero buys from a stock, be it a merchant's or that of the shop panel.
#pragma once
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/core/task.hpp"

class AudioEffect;
class IInventoryItem;
class MerchantData;
class MerchantItemToSellAsInventoryItem;

namespace StockPurchase {
using Goods = std::vector<Ptr<IInventoryItem>>;

// Asks how many, takes the price and gives the goods; ends when the player has seen them. Gives what he has got:
// nothing if he thinks better of it, can't pay, or the stock was renewed while he thought. The items remember the
// merchant, if there is one.
Task<Goods> Make(Ptr<MerchantItemToSellAsInventoryItem> offer, AssetRef<AudioEffect> paidSfx,
                 Ptr<MerchantData> merchant);

// The last step alone, for what is paid in another way.
Task<Goods> Grant(Ptr<MerchantItemToSellAsInventoryItem> offer, int purchases, Ptr<MerchantData> merchant);
}  // namespace StockPurchase
