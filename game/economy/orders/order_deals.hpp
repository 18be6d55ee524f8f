// What the hero can do with an order: take it on as a quest, and bring what it asks for.
#pragma once

class IInventoryItem;
class MerchantOrder;

namespace OrderDeals {
void Accept(const MerchantOrder& order);  // from then on its item lies somewhere in the world

// Whether the item comes from a merchant, or from a paid chest or a DonatePack of the shop. No order accepts those, or
// the boards would turn gold into more gold. Always false for stackable items, which may have been found or bought.
bool IsBought(const IInventoryItem& item);

// Takes the item (of a stack, as many as are selected) and pays for it. Returns false and does nothing if it is no
// longer the hero's, was bought, doesn't fit or isn't wanted any more.
bool Deliver(const MerchantOrder& order, IInventoryItem& item);
}  // namespace OrderDeals
