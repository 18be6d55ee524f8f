// What the hero can do with an order: take it on as a quest, and bring what it asks for.
#pragma once

class IInventoryItem;
class MerchantOrder;

namespace OrderDeals {
void Accept(const MerchantOrder& order);  // its thing lies somewhere in the world from then on

// Nobody pays for what comes from a stall or a chest of the shop, or the boards would turn gold into more gold.
bool IsBought(const IInventoryItem& item);

// Takes the item, of a stack as many as are selected, and pays for it. False, and nothing happens, if it is no longer
// the hero's, was bought, doesn't fit or isn't wanted any more.
bool Deliver(const MerchantOrder& order, IInventoryItem& item);
}  // namespace OrderDeals
