#include "game/items/modifiers/magic_pool_modifiers.hpp"

#include "game/core/random_picks.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/save/schema/items/inventory_item.hpp"

REGISTER_TYPE(Mod_Mana);
REGISTER_TYPE(Mod_EnergyShield);

namespace {
// Returns at least `among` flags in random order, of which `chosen` are set. Saved seeds rely on exactly these draws.
std::vector<std::pair<float, bool>> ShuffledFlags(int chosen, int among, RandomStream* rnd) {
  std::vector<std::pair<float, bool>> flags;
  for (int i = 0; i < std::max(chosen, among); ++i) flags.emplace_back(RandomExtensions::Value(rnd), i < chosen);
  std::ranges::stable_sort(flags, {}, &std::pair<float, bool>::first);
  return flags;
}
}  // namespace

Mod_Mana::Mod_Mana()
    : RolledStats(
          {{"_addMana", Add<TotalManaModification>, "Total Mana", Formatting::Int},
           {"_manaPercentage", Add<TotalManaModification>, "Total Mana", Formatting::Percent},
           {"_regenPerSec", Add<ManaRegenerationModification>, "Mana Regen Per Sec", Formatting::Float},
           {"_regenPerSecPercentage", Add<ManaRegenerationModification>, "Mana Regen Per Sec", Formatting::Percent}}) {}

Mod_EnergyShield::Mod_EnergyShield()
    : RolledStats({{"_addShieldFlat", Add<TotalEnergyShieldModification>, "Energy Shield", Formatting::Int},
                   {"_addShieldPercent", Add<TotalEnergyShieldModification>, "Energy Shield", Formatting::Percent},
                   {"_addRegentPerSecond", Add<EnergyShieldRegenerationModification>, "Energy Shield Regen Per Sec",
                    Formatting::Float}}) {}

void Mod_EnergyShield::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                                     const Curve* remap) const {
  const int count = RandomExtensions::Range(rnd, 1, _maxModsCount + 1);
  const auto flags = ShuffledFlags(count, int(_stats.size()), rnd);
  for (size_t i = 0; i < _stats.size(); ++i)
    if (flags[i].second)
      Roll(entry, _stats[i].Key, _stats[i].Range, rnd, remap);
    else
      entry[_stats[i].Key] = 0;
}

void Mod_EnergyShield::Describe(Fields& f) {
  RolledStats::Describe(f);
  f("maxModsCount", _maxModsCount);
}
