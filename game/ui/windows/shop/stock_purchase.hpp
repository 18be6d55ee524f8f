// How the hero buys from a stock: a merchant's, or that of the shop panel.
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

// Asks how many to buy, takes the price and gives the goods to the hero. Ends when the player has seen them. Returns
// what the hero has received: an empty list if the player cancels, can't pay, or was still choosing when the stock was
// renewed. Unless `merchant` is null, items that don't stack are marked as bought from that merchant.
Task<Goods> Make(Ptr<MerchantItemToSellAsInventoryItem> offer, AssetRef<AudioEffect> paidSfx,
                 Ptr<MerchantData> merchant);

// Only gives the goods, for purchases that are paid in another way, such as by watching ads.
Task<Goods> Grant(Ptr<MerchantItemToSellAsInventoryItem> offer, int purchases, Ptr<MerchantData> merchant);
}  // namespace StockPurchase
