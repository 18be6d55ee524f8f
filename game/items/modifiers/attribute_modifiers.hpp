// Modifiers of the wearer's attributes and health.
#pragma once
#include "game/items/modifiers/rolled_stats.hpp"
#include "game/items/modifiers/stat_modifications.hpp"

// Changes one stat, whose class of modification is T, by an amount and by a percentage.
template <class T> class StatMod : public RolledStats<2, OMod> {
 protected:
  explicit StatMod(std::string_view name)
      : RolledStats({{"_addFlat", Add<T>, name, Formatting::Int}, {"_addPercent", Add<T>, name, Formatting::Percent}}) {
  }
};
struct Mod_Dexterity : StatMod<TotalDexterityModification> {
  Mod_Dexterity() : StatMod("Total Dexterity") {}
};
struct Mod_Endurance : StatMod<TotalEnduranceModification> {
  Mod_Endurance() : StatMod("Total Endurance") {}
};
struct Mod_Intelligence : StatMod<TotalIntelligenceModification> {
  Mod_Intelligence() : StatMod("Total Intelligence") {}
};
struct Mod_Stamina : StatMod<TotalStaminaModification> {
  Mod_Stamina() : StatMod("Total Stamina") {}
};
struct Mod_Strength : StatMod<TotalStrengthModification> {
  Mod_Strength() : StatMod("Total Strength") {}
};
struct Mod_Vitality : StatMod<TotalVitalityModification> {
  Mod_Vitality() : StatMod("Total Vitality") {}
};

struct Mod_Health : RolledStats<4, OMod> {
  Mod_Health();
};

// For stats that are shares themselves: the amount shows as a percentage, and the percentage as the resulting factor,
// such as 110%.
template <class T> class ShareStatMod : public StatMod<T> {
 protected:
  using StatMod<T>::StatMod;

 private:
  std::vector<LocString> GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const override {
    using Base = ItemModifierBase;
    const auto& [flat, percent] = this->_stats;
    std::vector<LocString> lines;
    Base::AddLine(lines, flat.Name, Base::Rolled(entry, flat.Key), Base::Formatting::Percent);
    if (const float share = Base::Rolled(entry, percent.Key); share != 0)
      lines.push_back(
          Base::PositiveNegativeStat(percent.Name, share + 1, percent.Good, Base::Formatting::Percent, false));
    return lines;
  }
};
struct Mod_ArmourEfficiency : ShareStatMod<TotalArmourEfficiencyModification> {
  Mod_ArmourEfficiency() : ShareStatMod("Total ArmourEfficiency") {}
};
struct Mod_ShootAccuracy : ShareStatMod<TotalShootAccuracyModification> {
  Mod_ShootAccuracy() : ShareStatMod("Total ShootAccuracy") {}
};
