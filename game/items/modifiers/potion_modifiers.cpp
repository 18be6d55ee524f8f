#include "game/items/modifiers/potion_modifiers.hpp"

#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(Mod_PotionBase);
REGISTER_TYPE(Mod_LevelUp_HealthPotion);

namespace {
constexpr int HealPerLevel = 5;

template <class T> void AddUnlessNone(ModificationList& list, Modification change) {
  if (change.Value != 0) list.Add<T>(change);
}
constexpr auto AtOnce = &AddUnlessNone<PotionInstantRegenModification>,
               OverTime = &AddUnlessNone<PotionRegenPerDurationModification>,
               Duration = &AddUnlessNone<PotionRegenDurationModification>;
}  // namespace

Mod_PotionBase::Mod_PotionBase()
    : RolledStats({{"_addInstantRegen", AtOnce, "Instant Heal", Formatting::Float},
                   {"_addInstantRegenPercent", AtOnce, "Instant Heal", Formatting::Percent},
                   {"_addRegenPerDuration", OverTime, "Heal Per Duration", Formatting::Float},
                   {"_addRegenPerDurationPercent", OverTime, "Heal Per Duration", Formatting::Percent},
                   {"_addDuration", Duration, "Duration", Formatting::Float, 0, GodStatIf::Negative},
                   {"_addDurationPercent", Duration, "Duration", Formatting::Percent, 0, GodStatIf::Negative}}) {}

int Mod_LevelUp_HealthPotion::CalculateInstantHealAmount(const IInventoryItem& item, int addExpPreview) const {
  return HealPerLevel * LevelsGained(item, addExpPreview);
}

int Mod_LevelUp_HealthPotion::CalculateHealPerDuration(const IInventoryItem& item, int addExpPreview) const {
  return HealPerLevel * LevelsGained(item, addExpPreview);
}

void Mod_LevelUp_HealthPotion::CollectModificationsInternal(IInventoryItem& item, Modifier&,
                                                            ModificationList& modifications) const {
  if (!item.Data<HealPotionData>()) return;
  modifications.Add<PotionInstantRegenModification>(Modification::Plain(float(CalculateInstantHealAmount(item, 0))));
  modifications.Add<PotionRegenPerDurationModification>(Modification::Plain(float(CalculateHealPerDuration(item, 0))));
}

std::vector<LocString> Mod_LevelUp_HealthPotion::GetLocalizedStatsInternal(IInventoryItem& item, Modifier&) const {
  const auto potion = item.Data<HealPotionData>();
  if (!potion || LevelsGained(item) < 1) return {};
  auto gain = [](const LocString& line) { return MasterText("neutral-color", line); };
  std::vector lines{gain(MasterText("stat-n-m-instantly", NumberText(CalculateInstantHealAmount(item, 0), "+0")))};
  const int overTime = CalculateHealPerDuration(item, 0);
  if (const float duration = potion->CalculateHealDuration(&item); overTime > 0 && duration > 0)
    lines.push_back(gain(MasterText("stat-n-m-over-sec", NumberText(overTime, "+0"), duration)));
  return lines;
}

std::vector<LevelUpModifierStat> Mod_LevelUp_HealthPotion::GetLevelUpModifierStats(IInventoryItem& item,
                                                                                   int previewAddExp) const {
  const auto potion = item.Data<HealPotionData>();
  if (!potion) return {};
  auto atOnce = [&](int exp) { return float(potion->BaseInstantHealAmount() + CalculateInstantHealAmount(item, exp)); };
  auto overTime = [&](int exp) { return float(potion->BaseHealPerDuration() + CalculateHealPerDuration(item, exp)); };

  std::vector rows{Row(MasterText("heals-at-once"), atOnce(0), atOnce(previewAddExp))};
  if (const float duration = potion->CalculateHealDuration(&item); duration > 0)
    rows.push_back(Row(MasterText("heals-over-sec", NumberText(duration)), overTime(0), overTime(previewAddExp)));
  return rows;
}
