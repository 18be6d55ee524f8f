#include "game/items/modifiers/attribute_modifiers.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Mod_Dexterity);
REGISTER_TYPE(Mod_Endurance);
REGISTER_TYPE(Mod_Intelligence);
REGISTER_TYPE(Mod_Stamina);
REGISTER_TYPE(Mod_Strength);
REGISTER_TYPE(Mod_Vitality);
REGISTER_TYPE(Mod_ArmourEfficiency);
REGISTER_TYPE(Mod_ShootAccuracy);
REGISTER_TYPE(Mod_Health);

namespace {
constexpr std::string_view AddHealth = "_addHealth", HealthFactor = "_healthPercentage", Regen = "_regenPerSec",
                           RegenPercent = "_regenPerSecPercentage";
}

void Mod_Health::InitializeNewModifierInternal(IInventoryItem&, Modifier& thisModifier, RandomStream* rnd,
                                               const Curve* rndRemap) const {
  Roll(thisModifier, AddHealth, _addHealth, rnd, rndRemap);
  Roll(thisModifier, HealthFactor, _healthPercentage, rnd, rndRemap);
  Roll(thisModifier, Regen, _regenPerSec, rnd, rndRemap);
  Roll(thisModifier, RegenPercent, _regenPerSecPercentage, rnd, rndRemap);
}

void Mod_Health::CollectModificationsInternal(IInventoryItem&, Modifier& thisModifier,
                                              ModificationList& modifications) const {
  modifications.Add<TotalHealthModification>(Modification::Plain(Rolled(thisModifier, AddHealth)));
  modifications.Add<TotalHealthModification>(Modification::Percent(RolledGain(thisModifier, HealthFactor)));
  modifications.Add<HealthRegenerationModification>(Modification::Plain(Rolled(thisModifier, Regen)));
  modifications.Add<HealthRegenerationModification>(Modification::Percent(Rolled(thisModifier, RegenPercent)));
}

std::vector<LocString> Mod_Health::GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const {
  std::vector<LocString> lines;
  AddLine(lines, "Total Health", Rolled(thisModifier, AddHealth), Formatting::Int);
  AddLine(lines, "Total Health", RolledGain(thisModifier, HealthFactor), Formatting::Percent);
  AddLine(lines, "Health Regen Per Sec", Rolled(thisModifier, Regen), Formatting::Float);
  AddLine(lines, "Health Regen Per Sec", Rolled(thisModifier, RegenPercent), Formatting::Percent);
  return lines;
}

void Mod_Health::Describe(Fields& f) {
  OMod::Describe(f);
  f("addHealth", _addHealth);
  f("healthPercentage", _healthPercentage);
  f("regenPerSec", _regenPerSec);
  f("regenPerSecPercentage", _regenPerSecPercentage);
}
