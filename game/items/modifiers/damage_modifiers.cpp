#include "game/items/modifiers/damage_modifiers.hpp"

#include "game/items/definitions/localized_stat_entry.hpp"
#include "game/items/modifiers/damage_modifications.hpp"

REGISTER_TYPE(Mod_Damage);
REGISTER_TYPE(Mod_SelfDamage);

namespace {
std::string DurationKey(DamageType type) { return fmt::format("{}-duration", type.Guid()); }
}  // namespace

void DamageRowsModifier::InitializeNewModifierInternal(IInventoryItem&, Modifier& entry, RandomStream* rnd,
                                                       const Curve* remap) const {
  for (auto& row : _addDamages) {
    Roll(entry, row.Type.Guid(), row.ValueOrDps, rnd, remap);
    if (row.Type.IsStatusEffectOverTime()) Roll(entry, DurationKey(row.Type), row.Duration, rnd, remap);
  }
}

std::vector<DamagePair> DamageRowsModifier::RolledPairs(const Modifier& entry) const {
  std::vector<DamagePair> pairs;
  for (auto& row : _addDamages) {
    const float duration = row.Type.IsStatusEffectOverTime() ? Rolled(entry, DurationKey(row.Type)) : 0;
    pairs.push_back({row.Type, RoundToInt(Rolled(entry, row.Type.Guid())), RoundToInt(duration)});
  }
  return pairs;
}

std::vector<LocString> DamageRowsModifier::GetLocalizedStatsInternal(IInventoryItem&, Modifier& entry) const {
  std::vector<LocString> lines;
  for (const DamagePair& pair : RolledPairs(entry)) {
    const LocString kind = MasterText(fmt::format("damage-type-{}", pair.Type.Guid()));
    auto toned = [&](std::string_view form) { return fmt::format("{}{}", form, ToneOf(pair.Type)); };
    const int amount = pair.TotalValue();
    if (!pair.Type.IsStatusEffectOverTime())
      lines.push_back(MasterText(toned("n-stat"), kind, amount));
    else if (pair.Type.IsDamageOverTime() && amount > 0)
      lines.push_back(MasterText(toned("n-stat-over-sec"), kind, amount, pair.Duration));
    else if (!pair.Type.IsDamageOverTime() && pair.Duration > 0)
      lines.push_back(MasterText(toned("n-status-for-sec"), kind, amount, pair.Duration));
  }
  return lines;
}

void DamageRowsModifier::DamageSettings::Describe(Fields& f) {
  f("type", Type);
  f("valueOrDps", ValueOrDps);
  f("duration", Duration);
}

void DamageRowsModifier::Describe(Fields& f) {
  ItemModifierBase::Describe(f);
  f("addDamages", _addDamages);
}

void Mod_Damage::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  for (const DamagePair& pair : RolledPairs(entry)) list.Add<AdditionalDamageModification>().DamagePair = pair;
}

void Mod_SelfDamage::CollectModificationsInternal(IInventoryItem&, Modifier& entry, ModificationList& list) const {
  for (const DamagePair& pair : RolledPairs(entry)) list.Add<SelfDamageModification>().DamagePair = pair;
}
