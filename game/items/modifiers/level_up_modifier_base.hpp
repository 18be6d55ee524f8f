// Modifiers that store nothing: their numbers follow from the level to which an item was enhanced.
#pragma once
#include <string>
#include <vector>

#include "game/items/modifiers/item_modifier_base.hpp"

// A row in the preview of an enhancement.
struct LevelUpModifierStat {
  LocString StatName;
  float Value = 0, PreviewValue = 0;
  std::string FormattedValue, FormattedPreviewValue;
};

class ILevelUpModifier {
 public:
  virtual ~ILevelUpModifier() = default;
  virtual std::vector<LevelUpModifierStat> GetLevelUpModifierStats(IInventoryItem& item, int previewAddExp) const = 0;
};

class LevelUpModifierBase : public ItemModifierBase, public ILevelUpModifier {
 public:
  ModifierRating Rating() const override { return ModifierRating::Neutral; }
  bool ModifyName() const override { return false; }

  // Gives the item the first registered modifier of this class, if there is one.
  template <std::derived_from<LevelUpModifierBase> T> static void AttachFirst(IInventoryItem& item) {
    AttachFirst(item, [](ItemModifierBase* modifier) { return As<T>(modifier) != nullptr; });
  }

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override {}

  static int LevelsGained(const IInventoryItem& item, int addExpPreview = 0);  // levels beyond the first
  static LevelUpModifierStat Row(LocString name, float value, float previewValue, std::string_view pattern = "0");
  static LocString GainLine(LocString name, float gain, std::string_view pattern = "0");  // "Durability: +4"

 private:
  static void AttachFirst(IInventoryItem& item, bool (*fits)(ItemModifierBase*));
};
