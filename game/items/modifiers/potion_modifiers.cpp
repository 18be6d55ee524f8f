#include "game/items/modifiers/potion_modifiers.hpp"

#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(Mod_PotionBase);
REGISTER_TYPE(Mod_LevelUp_HealthPotion);

namespace {
constexpr int HealPerLevel = 5;
using GoodIf = ItemModifierBase::GodStatIf;

template <class T> void Add(ModificationList& list, Modification modification) { list.Add<T>(modification); }

struct PotionValue {
  std::string_view Key;  // in the save; in files without the underscore
  void (*AddTo)(ModificationList&, Modification);
  ModValueType ValueType;
  std::string_view StatName;
  GoodIf Good;
};
constexpr auto Plain = ModValueType::PlainValue, Percent = ModValueType::PercentFromBase;
constexpr PotionValue Values[] = {
    {"_addInstantRegen", Add<PotionInstantRegenModification>, Plain, "Instant Heal", GoodIf::Positive},
    {"_addInstantRegenPercent", Add<PotionInstantRegenModification>, Percent, "Instant Heal", GoodIf::Positive},
    {"_addRegenPerDuration", Add<PotionRegenPerDurationModification>, Plain, "Heal Per Duration", GoodIf::Positive},
    {"_addRegenPerDurationPercent", Add<PotionRegenPerDurationModification>, Percent, "Heal Per Duration",
     GoodIf::Positive},
    {"_addDuration", Add<PotionRegenDurationModification>, Plain, "Duration", GoodIf::Negative},
    {"_addDurationPercent", Add<PotionRegenDurationModification>, Percent, "Duration", GoodIf::Negative}};
}  // namespace

void Mod_PotionBase::InitializeNewModifierInternal(IInventoryItem&, Modifier& thisModifier, RandomStream* rnd,
                                                   const Curve* rndRemap) const {
  for (size_t i = 0; i < _ranges.size(); ++i) Roll(thisModifier, Values[i].Key, _ranges[i], rnd, rndRemap);
}

void Mod_PotionBase::CollectModificationsInternal(IInventoryItem&, Modifier& thisModifier,
                                                  ModificationList& modifications) const {
  for (auto& one : Values)
    if (const float value = Rolled(thisModifier, one.Key); value != 0) one.AddTo(modifications, {one.ValueType, value});
}

std::vector<LocString> Mod_PotionBase::GetLocalizedStatsInternal(IInventoryItem&, Modifier& thisModifier) const {
  std::vector<LocString> lines;
  for (auto& one : Values)
    AddLine(lines, one.StatName, Rolled(thisModifier, one.Key),
            one.ValueType == Plain ? Formatting::Float : Formatting::Percent, one.Good);
  return lines;
}

void Mod_PotionBase::Describe(Fields& f) {
  ItemModifierBase::Describe(f);
  for (size_t i = 0; i < _ranges.size(); ++i) f(Values[i].Key.substr(1), _ranges[i]);
}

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
