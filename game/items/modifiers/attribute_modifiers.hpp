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

// For stats that are shares themselves: the amount shows as a percentage, and the percentage as the share that results.
template <class T> class ShareStatMod : public StatMod<T> {
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const override {
    using Base = ItemModifierBase;
    const std::string_view stat = this->TotalStatLocalizedKey();
    std::vector<LocString> lines;
    Base::AddLine(lines, stat, Base::Rolled(thisModifier, this->FlatKey), Base::Formatting::Percent);
    if (const float percent = Base::Rolled(thisModifier, this->PercentKey); percent != 0)
      lines.push_back(
          Base::PositiveNegativeStat(stat, percent + 1, Base::GodStatIf::Positive, Base::Formatting::Percent, false));
    return lines;
  }
};
class Mod_ArmourEfficiency : public ShareStatMod<TotalArmourEfficiencyModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total ArmourEfficiency"; }
};
class Mod_ShootAccuracy : public ShareStatMod<TotalShootAccuracyModification> {
  std::string_view TotalStatLocalizedKey() const override { return "Total ShootAccuracy"; }
};
