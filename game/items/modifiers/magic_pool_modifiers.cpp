#include "game/items/modifiers/magic_pool_modifiers.hpp"

#include "game/core/random_picks.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/save/schema/items/inventory_item.hpp"

REGISTER_TYPE(Mod_Mana);
REGISTER_TYPE(Mod_EnergyShield);

namespace {
constexpr std::string_view ManaFlat = "_addMana", ManaPercent = "_manaPercentage", ManaRegen = "_regenPerSec",
                           ManaRegenPercent = "_regenPerSecPercentage";
constexpr std::string_view ShieldFlat = "_addShieldFlat", ShieldPercent = "_addShieldPercent",
                           ShieldRegen = "_addRegentPerSecond";

// At least `among` flags, of which `chosen` are set, in a random order. Saved seeds rely on just these draws.
std::vector<std::pair<float, bool>> ShuffledFlags(int chosen, int among, RandomStream* rnd) {
  std::vector<std::pair<float, bool>> flags;
  for (int i = 0; i < std::max(chosen, among); ++i) flags.emplace_back(RandomExtensions::Value(rnd), i < chosen);
  std::ranges::stable_sort(flags, {}, &std::pair<float, bool>::first);
  return flags;
}
}  // namespace

void Mod_Mana::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                             const Curve* remap) const {
  Roll(entry, ManaFlat, _addMana, rnd, remap);
  Roll(entry, ManaPercent, _manaPercentage, rnd, remap);
  Roll(entry, ManaRegen, _regenPerSec, rnd, remap);
  Roll(entry, ManaRegenPercent, _regenPerSecPercentage, rnd, remap);
}

void Mod_Mana::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  list.Add<TotalManaModification>(Modification::Plain(Rolled(entry, ManaFlat)));
  list.Add<TotalManaModification>(Modification::Percent(Rolled(entry, ManaPercent)));
  list.Add<ManaRegenerationModification>(Modification::Plain(Rolled(entry, ManaRegen)));
  list.Add<ManaRegenerationModification>(Modification::Percent(Rolled(entry, ManaRegenPercent)));
}

std::vector<LocString> Mod_Mana::GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const {
  std::vector<LocString> lines;
  AddLine(lines, "Total Mana", Rolled(entry, ManaFlat), Formatting::Int);
  AddLine(lines, "Total Mana", Rolled(entry, ManaPercent), Formatting::Percent);
  AddLine(lines, "Mana Regen Per Sec", Rolled(entry, ManaRegen), Formatting::Float);
  AddLine(lines, "Mana Regen Per Sec", Rolled(entry, ManaRegenPercent), Formatting::Percent);
  return lines;
}

void Mod_Mana::Describe(Fields& f) {
  ItemModifierBase::Describe(f);
  f("addMana", _addMana);
  f("manaPercentage", _manaPercentage);
  f("regenPerSec", _regenPerSec);
  f("regenPerSecPercentage", _regenPerSecPercentage);
}

void Mod_EnergyShield::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                                     const Curve* remap) const {
  const std::pair<std::string_view, RangedFloat> stats[] = {
      {ShieldFlat, _addShieldFlat}, {ShieldPercent, _addShieldPercent}, {ShieldRegen, _addRegentPerSecond}};
  const int count = RandomExtensions::Range(rnd, 1, _maxModsCount + 1);
  const auto flags = ShuffledFlags(count, int(std::size(stats)), rnd);
  for (size_t i = 0; i < std::size(stats); ++i) {
    const auto [key, range] = stats[i];
    if (flags[i].second)
      Roll(entry, key, range, rnd, remap);
    else
      entry[key] = 0;
  }
}

void Mod_EnergyShield::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  list.Add<TotalEnergyShieldModification>(Modification::Plain(Rolled(entry, ShieldFlat)));
  list.Add<TotalEnergyShieldModification>(Modification::Percent(Rolled(entry, ShieldPercent)));
  list.Add<EnergyShieldRegenerationModification>(Modification::Plain(Rolled(entry, ShieldRegen)));
}

std::vector<LocString> Mod_EnergyShield::GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const {
  std::vector<LocString> lines;
  AddLine(lines, "Energy Shield", Rolled(entry, ShieldFlat), Formatting::Int);
  AddLine(lines, "Energy Shield", Rolled(entry, ShieldPercent), Formatting::Percent);
  AddLine(lines, "Energy Shield Regen Per Sec", Rolled(entry, ShieldRegen), Formatting::Float);
  return lines;
}

void Mod_EnergyShield::Describe(Fields& f) {
  UMod::Describe(f);
  f("maxModsCount", _maxModsCount);
  f("addShieldFlat", _addShieldFlat);
  f("addShieldPercent", _addShieldPercent);
  f("addRegentPerSecond", _addRegentPerSecond);
}
