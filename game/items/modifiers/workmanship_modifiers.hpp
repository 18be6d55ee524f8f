// How well a piece is made: its edge, its weight and how long it lasts. Their ranges are factors; 1 changes nothing.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

// A modifier that work at the anvil can give.
class ICraftingBaseModifier {
 public:
  using Factor = FunctionRef<float()>;  // how far up its range a value lies; asked once for each

  virtual ~ICraftingBaseModifier() = default;
  virtual void SetupCraftingGrade(IInventoryItem& inventoryItem, Factor randomizedLerpFactorProvider) const = 0;
};

class Mod_Sharpness : public BMod, public ICraftingBaseModifier {
 public:
  void SetupCraftingGrade(IInventoryItem& item, Factor factor) const override;
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  RangedFloat _sliceDamagePercentage = 1, _pierceDamagePercentage = 1;
};

// A heavier piece costs more stamina, and hits a little harder.
class Mod_Weight : public BMod, public ICraftingBaseModifier {
 public:
  void SetupCraftingGrade(IInventoryItem& item, Factor factor) const override;
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;

 private:
  RangedFloat _weightPercentage = 1;
};

class Mod_Durability : public BMod, public ICraftingBaseModifier {
 public:
  void SetupCraftingGrade(IInventoryItem& item, Factor factor) const override;
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  RangedFloat _durabilityPercentage = 1;
};
