// The interface of whatever is shown, priced or handled as an item: a stored sword, a merchant's ware, some gold.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "game/items/definitions/item_data.hpp"
#include "game/save/schema/economy/wallet.hpp"
#include "game/save/schema/items/inventory_item.hpp"

class ItemModifierBase;
class LevelUpModifierBase;

// Their names are the keys in an item's StringTags.
enum class InventoryItemTags {
  QuestGuid,
  MerchantOrderGuid,
  DropInitialized,
  MerchantGuid,
  CraftedFromSchemaGuid,
  Source,
  SourceDetail,
};

// A view, held by Ptr. Properties that a view doesn't have are null: `if (auto wear = item.Durability()) *wear = 1;`
class IInventoryItem : public Shared {
 public:
  template <class T> using Property = Ref<IObservableProperty<T>>;
  using Subject =
      std::variant<std::monostate, Ref<ItemData>, Ref<CurrencyAccount>, CurrencyAmount, Ref<IInventoryItem>>;
  struct RatedCounts {
    int Positive = 0, Negative = 0;
  };

  virtual Subject CustomData() const = 0;  // what it stands for
  virtual Task<Ptr<Sprite>> IconProvider() const = 0;

  // The definition, if there is one and it is a T: `item.Data<WeaponData>()`.
  template <class T = ItemData> Ref<T> Data() const { return Definition().template As<T>(); }
  std::optional<CurrencyType> Currency() const;  // if it stands for money

  virtual std::string Guid() const { return {}; }  // for a stored item, its key in the save
  virtual LocString Name() const { return {}; }
  virtual std::optional<CurrencyAmount> Price() const { return {}; }  // when it is for sale
  virtual Ref<::ItemStyle> ItemStyleOverride() const { return {}; }

  virtual Property<bool> IsEquipped() const { return {}; }
  virtual Property<bool> IsLockedInTheInventory() const { return {}; }  // writing it locks or unlocks the item
  virtual Property<float> Durability() const { return {}; }             // from 0, broken, to 1
  virtual Property<float> Capacity() const { return {}; }               // how full a potion is, up to 1
  virtual Property<float> Corruption() const { return {}; }
  virtual Property<bool> IsCursed() const { return {}; }
  virtual Property<std::string> SealUndo() const { return {}; }
  virtual Property<int> Count() const { return {}; }
  virtual Property<int> RequiredCount() const { return {}; }  // needed, if this is a cost
  virtual Property<int> SelectedCount() const { return {}; }  // picked or received
  virtual Property<int> Level() const { return {}; }
  virtual Property<int> AscendingLevel() const { return {}; }
  virtual Ref<::ExperienceLevel> ExperienceLevel() const { return {}; }
  virtual Ref<::Modifiers> Modifiers() const { return {}; }
  virtual Ref<::StringTags> StringTags() const { return {}; }
  virtual Ref<AppliedSealsList> AppliedSeals() const { return {}; }

  // The rules that most views share. They are computed at each call from the functions above.
  virtual ::ItemCategory ItemCategory() const;  // None if it has none
  virtual Ref<::ItemStyle> ItemStyle() const;
  virtual StatLines Source() const;
  virtual StatLines LocalizedStats() const;
  LocString ModifiedName() const;  // "Keen Xiphos of the Bull"
  bool IsCorrupted() const;
  bool IsRareItem() const;
  int BasePriceToSell() const;
  int ExperienceAsEnhanceResource() const;

  // Modifiers that the game no longer knows are skipped.
  RatedCounts CountRatedModifiers(bool excludeLevelUp) const;
  int PositiveModifiersCount() const { return CountRatedModifiers(true).Positive; }
  int NegativeModifiersCount() const { return CountRatedModifiers(true).Negative; }
  std::vector<Ref<ItemModifierBase>> ModifiersData() const;  // all but those of levels
  std::vector<Ref<LevelUpModifierBase>> LevelUpModifiersData() const;
  void ForEachModifier(FunctionRef<void(ItemModifierBase&)> visit) const;  // in the order of the record

  bool HasTag(InventoryItemTags tag) const { return bool(TryGetTag(tag)); }
  Property<std::string> TryGetTag(InventoryItemTags tag) const;
  Property<std::string> SetTag(InventoryItemTags tag, std::string value);  // null for a view without tags
  bool RemoveTag(InventoryItemTags tag);
  int RemoveTags(std::span<const InventoryItemTags> tags);  // returns how many there were

 protected:
  static Task<Ptr<Sprite>> NoIcon();

 private:
  Ref<ItemData> Definition() const;
  Ref<IInventoryItem> Inner() const;
};
