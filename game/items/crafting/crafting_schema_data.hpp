// A recipe. The more copies the hero has, the fewer resources its result needs, and the better the result may be.
#pragma once
#include <vector>

#include "game/items/definitions/stackable_item.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/reward.hpp"

// `item` and `schemaItem` are the stack of this schema: its count is how far the research has come.
class CraftingSchemaData : public StackableItem {
 public:
  // Without `playerLevel` the hero's level is used. The first three schemas drop far more often, counted for all heroes
  // together.
  static float GetDropChance(AdditionalDropType dropType) { return BonusDrops::Chances{}.From(dropType); }
  static std::vector<Ptr<CraftingSchemaData>> GetAvailableItemsToDrop(std::optional<int> playerLevel);
  static Ptr<CraftingSchemaData> Drop(std::optional<int> playerLevel, RandomStream* rnd);
  static Ptr<CraftingSchemaData> TryDrop(AdditionalDropType dropType, std::optional<int> playerLevel,
                                         RandomStream* rnd);
  static Task<Ref<InteractablePickUp>> TryDrop(Vec3 position, Ref<Scene> scene, AdditionalDropType dropType);

  const Ptr<ItemData>& Result() const { return _result; }
  int ResultRarity() const { return _result->Stars(); }
  // How many bars of the forge's game the player has to complete to craft the result.
  int CraftingLevels() const { return _overrideDifficultyLevel.value_or(ResultRarity()); }
  CurrencyAmount Price() const;
  int MaxResearchProgress() const { return _maxResearchProgress; }
  const std::vector<ResourceCount>& OriginalRequiredResources() const { return _requiredResources; }

  static float GetRequiredResourcesScaler(const IInventoryItem& item);
  static float GetFirstExtraModifierChance(const IInventoryItem& item);
  static float GetSecondExtraModifierChance(const IInventoryItem& item);
  std::vector<ResourceCount> GetRequiredResources(const IInventoryItem& item) const;  // rounded up

  // Gives a new piece of equipment the modifiers that the research and the work, graded from -1 to 1, have earned.
  void SetupCraftingGrade(const IInventoryItem& schemaItem, IInventoryItem& craftedItem, float craftingGrade,
                          RandomStream* rnd) const;

  std::optional<LocString> ComposeName(const IInventoryItem& item) const override;
  StatLines GetLocalizedStats(IInventoryItem& item) const override;
  StatLines GetSources() const override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  StatLines ResearchLines(const IInventoryItem& item) const;

  int _maxResearchProgress = 5;
  std::optional<int> _overrideDifficultyLevel;
  Ptr<ItemData> _result;
  std::vector<ResourceCount> _requiredResources;  // if the hero has only one copy
};
