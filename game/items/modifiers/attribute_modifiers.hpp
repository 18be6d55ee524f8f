// Modifiers that make their wearer more: stronger, quicker, harder to kill.
#pragma once
#include "game/items/modifiers/stat_mod.hpp"
#include "game/items/modifiers/stat_modifications.hpp"

class Mod_Dexterity : public StatMod<TotalDexterityModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Dexterity"; }
};
class Mod_Endurance : public StatMod<TotalEnduranceModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Endurance"; }
};
class Mod_Intelligence : public StatMod<TotalIntelligenceModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Intelligence"; }
};
class Mod_Stamina : public StatMod<TotalStaminaModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Stamina"; }
};
class Mod_Strength : public StatMod<TotalStrengthModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Strength"; }
};
class Mod_Vitality : public StatMod<TotalVitalityModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total Vitality"; }
};

class Mod_Health : public OMod {
 public:
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier& thisModifier, RandomStream* rnd,
                                     const Curve* rndRemap) const override;
  void CollectModificationsInternal(IInventoryItem&, Modifier& thisModifier,
                                    ModificationList& modifications) const override;
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const override;

 private:
  RangedFloat _addHealth, _healthPercentage = 1;  // a factor
  RangedFloat _regenPerSec, _regenPerSecPercentage;
};
