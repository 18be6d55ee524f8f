// How well a piece is made: its edge, its weight and how long it lasts. Their ranges are factors; 1 changes nothing.
#pragma once
#include "game/core/ranged_float.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

class Mod_Sharpness : public BMod {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  RangedFloat _sliceDamagePercentage = 1, _pierceDamagePercentage = 1;
};

// A heavier piece costs more stamina, and hits a little harder.
class Mod_Weight : public BMod {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;

 private:
  RangedFloat _weightPercentage = 1;
};

class Mod_Durability : public BMod {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier&, ModificationList&) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier&) const override;

 private:
  RangedFloat _durabilityPercentage = 1;
};
