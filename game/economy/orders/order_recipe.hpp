// How the order of one slot is made: from which things one is rolled, and what is then asked of it.
#pragma once
#include <optional>
#include <vector>

#include "game/core/ranged_float.hpp"
#include "game/items/definitions/item_category.hpp"

class ItemData;
class ItemDataAsInventoryItem;
class ItemStyle;
class MerchantOrder;
class StackableItem;

// What is set here replaces the usual choice or roll.
struct MerchantOrderGenerationConfig {
  std::optional<Ptr<::ItemData>> ItemData;  // null: no particular item is asked for
  std::optional<::ItemCategory> ItemCategory;
  std::optional<Ref<ItemStyle>> Style;                   // null: no particular style is asked for
  std::optional<RangedFloat> MinimumLevel, RarityStars;  // to roll from, if the order gets such a condition
  std::optional<bool> RarityStarsPlus;
  std::optional<RangedFloat> Damages, Modifiers;  // at most how many
  std::optional<RangedFloat> AdditionalPrice;
};

// How many of a stackable item are wanted.
struct ResourceOrder {
  Ptr<StackableItem> Item;
  RangedFloat Count{10, 40};
  void Describe(Fields& f);
};

struct OrderRecipe {
  enum Kinds { Equipment, Potion, Ring, Resource };

  Kinds Kind = Equipment;
  std::vector<Ptr<ItemData>> Pool;  // from which the item is rolled
  MerchantOrderGenerationConfig Config;
  bool HidesItem = true;  // false: it can't be searched for
  ResourceOrder Wanted;   // for Resource

  // Sets what the order asks for. The draws always come in the same order, since orders are made again from the same
  // seed all day.
  void Fill(MerchantOrder& order, RandomStream& random) const;

 private:
  void FillResource(MerchantOrder& order, RandomStream& random) const;
  void ChooseItem(MerchantOrder& order, RandomStream& random) const;
  void ChooseLevel(MerchantOrder& order, RandomStream& random) const;
  void ChooseStars(MerchantOrder& order, RandomStream& random) const;
  void ChooseStyle(MerchantOrder& order, RandomStream& random) const;
  void ChooseCategory(MerchantOrder& order) const;
  void ChooseDamages(MerchantOrder& order, RandomStream& random) const;
  void ChooseModifiers(MerchantOrder& order, RandomStream& random) const;
  void ChoosePrice(MerchantOrder& order, RandomStream& random) const;
};
