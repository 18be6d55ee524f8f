#include "game/items/modifiers/item_modifier_base.hpp"

#include "engine/math/curve.hpp"
#include "game/core/ranged_float.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(ItemModifierBase);

Modifier* ItemModifierBase::EntryOf(IInventoryItem& item) const {
  const auto modifiers = item.Modifiers();
  return modifiers ? &(*modifiers)[_guid] : nullptr;
}

void ItemModifierBase::InitializeNewModifier(IInventoryItem& item, RandomStream* rnd, const Curve* rndRemap) const {
  if (Modifier* entry = EntryOf(item)) InitializeNewModifierInternal(item, *entry, rnd, rndRemap);
}

void ItemModifierBase::CollectModifications(IInventoryItem& item, ModificationList& modifications) const {
  if (Modifier* entry = EntryOf(item)) CollectModificationsInternal(item, *entry, modifications);
}

std::vector<LocString> ItemModifierBase::GetLocalizedStats(IInventoryItem& item) const {
  Modifier* entry = EntryOf(item);
  return entry ? GetLocalizedStatsInternal(item, *entry) : std::vector<LocString>();
}

void ItemModifierBase::Lock(IInventoryItem& item) const {
  if (Modifier* entry = EntryOf(item)) entry->IsLocked = true;
}

void ItemModifierBase::Roll(Modifier& into, std::string_view key, RangedFloat range, RandomStream* rnd,
                            const Curve* rndRemap) {
  into[key] = rndRemap ? range.GetRandom(rnd, *rndRemap) : range.GetRandom(rnd);
}

// Doesn't create a missing entry: that would count as a change of the item, after which the stats read it again.
float ItemModifierBase::Rolled(const Modifier& from, std::string_view key) {
  const auto* value = from.TryGetItem(key);
  return value ? value->Value() : 0;
}

void ItemModifierBase::AddLine(std::vector<LocString>& lines, std::string_view stateName, float value,
                               Formatting formatting, GodStatIf statPositivity) {
  if (value != 0) lines.push_back(PositiveNegativeStat(stateName, value, statPositivity, formatting));
}

LocString ItemModifierBase::PositiveNegativeStat(std::string_view stateName, float value, GodStatIf statPositivity,
                                                 Formatting formatting, bool additive) {
  std::string_view look = "n-stat";
  if (value != 0 && statPositivity != GodStatIf::Neutral)
    look = (value > 0) == (statPositivity == GodStatIf::Positive) ? "n-stat-positive" : "n-stat-negative";

  std::string number;
  switch (formatting) {
    case Formatting::Percent: number = NumberText(value, additive ? "+0.#%;-0.#%" : "0%"); break;
    case Formatting::Int: number = NumberText(RoundToInt(value), additive ? "+0;-0" : "0"); break;
    case Formatting::Float: number = NumberText(value, additive ? "+0.##;-0.##" : "0.##"); break;
  }
  return MasterText(look, MasterText(stateName), std::move(number));
}

void ItemModifierBase::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("rating", _rating);
  f("modifyName", _modifyName);
  f("namePart", _namePart);
  f("namePartLast", _namePartLast);
}
