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

// What is set here isn't rolled.
struct MerchantOrderGenerationConfig {
  std::optional<Ptr<::ItemData>> ItemData;  // also none: no certain thing is asked for
  std::optional<::ItemCategory> ItemCategory;
  std::optional<Ref<ItemStyle>> Style;                   // the same
  std::optional<RangedFloat> MinimumLevel, RarityStars;  // where the dice want one
  std::optional<bool> RarityStarsPlus;
  std::optional<RangedFloat> Damages, Modifiers;  // how many
  std::optional<RangedFloat> AdditionalPrice;
};

// So many of a thing that stacks.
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
  bool HidesItem = true;  // else it can't be searched for
  ResourceOrder Wanted;   // of the last kind

  // Sets what the order asks for. The draws come in a fixed order, which the rest of the day relies on.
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
