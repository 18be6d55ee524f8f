// The definition of an item. Whatever differs between two items of a kind is in their records in the save.
#pragma once
#include <optional>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/core/random.hpp"
#include "game/items/definitions/item_category.hpp"
#include "game/items/definitions/localized_stat_entry.hpp"
#include "game/items/modifiers/modifier_rating.hpp"

class AudioEffect;
class IInventoryItem;
class InteractablePickUp;
class ItemDataAsInventoryItem;
class ItemDataDropInitializerBase;
class ItemRarity;
class ItemStyle;
class Scene;
class Sprite;

// Definitions carry the label "items", by which Facade::Items finds them.
class ItemData : public Asset {
 public:
  const ::Guid& Guid() const { return _guid; }
  const LocString& Name() const { return _name; }
  const LocString& Description() const { return _description; }
  const LocString& UsageHint() const { return _usageHint; }
  bool PreserveName() const { return _preserveName; }  // modifiers add no words to the name
  ::ItemCategory ItemCategory() const { return _itemCategory; }
  Ref<ItemRarity> Rarity() const { return _rarity; }
  int Stars() const;  // of its rarity; 1 without a rarity
  Ref<ItemStyle> StyleOverride() const { return _styleOverride; }
  int SortingOrder() const { return _sortingOrder; }
  std::optional<int> BaseSellPrice() const { return _baseSellPrice; }

  const AssetRef<Sprite>& Icon() const { return _icon; }
  Task<Ptr<Sprite>> LoadIcon() const;  // kept until the scene is unloaded; null without an icon

  bool CanDropFromChest() const { return _canDrop; }
  int MinPlayerLevelToDrop() const { return _minPlayerLevelToDrop; }
  float DropProbability() const { return _dropProbability; }  // a weight among the others of a pool
  const AssetRef<Template>& DropPrefab() const { return _dropPrefab; }
  const AssetRef<AudioEffect>& DropSfx() const { return _dropSfx; }

  // Rolls the rarity's modifiers onto a new item. Returns false and does nothing without a rarity.
  bool TryApplyModifiersTo(IInventoryItem& item, RandomStream* rnd = nullptr,
                           std::optional<ModifierRating> forceModifiersRating = {},
                           std::optional<ModifierRating> forceExcludeModifiersRating = {}, int minimumModsCount = 0);

  bool HasDropInitializers() const { return !_dropInitializers.empty(); }
  void InitializeDrop(IInventoryItem& randomizedItem);  // once in an item's life, however often it is called

  // Drops an item into the world: into the scene of the ground below, or into `scene` if there is no ground. Equipment
  // gets a random durability if none is given.
  Task<Ref<InteractablePickUp>> DropItem(Vec3 fromPosition, Ref<Scene> scene, std::optional<float> durability = {},
                                         bool applyModifiers = true);
  static Task<Ref<InteractablePickUp>> DropItem(Ptr<ItemDataAsInventoryItem> item, Vec3 fromPosition,
                                                Ref<Scene> scene);  // an item that the caller has rolled
  static Ref<Scene> ResolveDropScene(Vec3 fromPosition, Ref<Scene> fallback);

  virtual void OnPickedUp() {}  // called when the hero has picked up an item that wasn't rolled before: a book opens
  virtual void InitializeBaseModifiers(IInventoryItem&, RandomStream*) {}
  virtual StatLines GetLocalizedStats(IInventoryItem&) const { return {}; }  // the first is the main line
  virtual StatLines GetSources() const { return {}; }                        // how the player can get it

  // Overridden by kinds that depart from the rules of IInventoryItem.
  virtual std::optional<int> FixedSellPrice() const { return {}; }
  virtual int SellPriceBonus() const { return 0; }                          // added to the computed price
  virtual std::optional<int> FixedEnhanceExperience() const { return {}; }  // of one piece
  virtual std::optional<LocString> ComposeName(const IInventoryItem&) const { return {}; }  // in place of ModifiedName

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  int _sortingOrder = 0;
  bool _canDrop = false;
  int _minPlayerLevelToDrop = 0;
  float _dropProbability = 1;
  std::optional<int> _baseSellPrice;
  ::Guid _guid;
  LocString _name;
  bool _preserveName = false;
  ::ItemCategory _itemCategory;
  Ptr<ItemRarity> _rarity;
  Ptr<ItemStyle> _styleOverride;
  AssetRef<AudioEffect> _dropSfx;
  AssetRef<Template> _dropPrefab;
  AssetRef<Sprite> _icon;
  LocString _description, _usageHint;
  std::vector<Ptr<ItemDataDropInitializerBase>> _dropInitializers;
};
