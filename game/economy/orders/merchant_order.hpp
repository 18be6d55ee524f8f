// What a merchant asks for in one slot of his board, which items will do, and what he pays.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/combat/damage/damage_type.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/save/schema/economy/merchant_orders.hpp"

class IInventoryItem;
class ItemData;
class ItemDataAsInventoryItem;
class ItemStyle;
class MerchantDataOrders;

// Made anew by each gathering. The save holds only how far the hero has come with it, and forgets that when the next
// day's board is made, while a window may still show the order.
class MerchantOrder : public Shared {
 public:
  MerchantOrder(MerchantDataOrders& board, int slot);

  const Ref<MerchantDataOrders> Board;  // not a Ptr: the board keeps its last orders
  const std::string OrderGuid;          // the slot's number
  const Ref<MerchantOrderState> Cache;  // null once the next day's board has been made

  Ptr<ItemDataAsInventoryItem> GeneratedItem;  // hidden in the world once the hero accepts the order

  // What is asked for. Whatever isn't set is no condition.
  Ptr<::ItemData> ItemData;
  std::optional<::ItemCategory> ItemCategory;
  Ref<ItemStyle> Style;
  std::optional<int> MinimumLevel, RarityStars;
  bool RarityStarsPlus = false;      // that many stars or more
  std::vector<DamageType> Damages;   // of a weapon
  std::vector<LocString> Modifiers;  // by the words that they add to a name
  std::optional<int> RequiredCount;  // of a stackable item

  int AdditionalPrice = 0;
  std::optional<int> OverridePrice;  // in place of what the conditions are worth

  std::string MerchantGuid() const;
  const std::string& QuestCombinedGuid() const { return _questKey; }  // names its quest, and marks the generated item
  bool CanAccept() const { return bool(GeneratedItem); }
  bool IsAccepted() const { return Cache && Cache->IsAccepted; }
  bool IsCompleted() const { return !Cache || Cache->Completed; }
  std::optional<int> RemainingRequiredCount() const;

  bool IsMatches(IInventoryItem& item) const;
  bool IsOwnGeneratedItem(const IInventoryItem& item) const;

  int GetScore() const;  // how hard it is to fulfil
  // Returns the gold for this item. If it is null: for all that is left of a stackable item; for any other, only what
  // the merchant adds to the item's usual price.
  int GetPrice(Ref<IInventoryItem> item) const;

 private:
  const std::string _questKey;

  bool IsWantedItem(const ::ItemData& item) const;
  bool HasWantedLevel(const IInventoryItem& item) const;
  bool HasWantedStars(const ::ItemData& item) const;
  bool HasWantedDamages(IInventoryItem& item) const;
  bool HasWantedModifiers(const IInventoryItem& item) const;
};
