// The lines from which the kinds of equipment put their tooltips together.
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"

using enum LocalizedStatEntryElements;

namespace {
// Needs an item with durability. Callers make sure of it by asking only after wear has been found
// to reduce something.
bool IsBroken(const IInventoryItem& item) { return item.Durability()->Value() <= EquipmentData::BrokenDurability; }

// Shows the full and the reduced number together, in red for a broken item and in orange for a
// damaged one.
LocArg Reduced(const IInventoryItem& item, std::string full, std::string reduced) {
  return MasterText(IsBroken(item) ? "reduced-value-red" : "reduced-value-orange", std::move(full), std::move(reduced));
}

// `stateName` is itself the key of a text entry. The name and the value take the first two places
// of the form, 0 and 1, so further arguments are named from "2" on.
LocString StatLine(std::string_view form, std::string_view stateName, LocArg value,
                   std::initializer_list<LocArg> further) {
  LocString line = MasterText(form, MasterText(stateName), std::move(value));
  int place = 2;
  for (auto& one : further) line.With(Name(std::to_string(place++)), one);
  return line;
}

void AddMechanic(StatLines& lines, UniqueMechanic& mechanic, IInventoryItem& item) {
  lines.push_back(LineDelimiter);
  if (!mechanic.CanStackThisEffects()) {
    const LocString note = MasterText("color-unique-mod", MasterText("Unique effects do not stack"));
    lines.push_back(MasterText("size-80", MasterText("item-desc-tooltip", note)));
  }
  Append(lines, mechanic.GetLocalizedStats(&item));
  // A mechanic that is also a chargeable tool gets one more line, which carries the tool's data
  // instead of text.
  if (auto* tool = As<IChargeableToolData>(&mechanic)) lines.emplace_back().ChargeableToolData = tool;
}

void AddModifier(StatLines& lines, const ItemModifierBase& modifier, IInventoryItem& item) {
  const auto texts = modifier.GetLocalizedStats(item);
  // Leaves before the delimiter is added, so that a modifier without text makes no empty section.
  if (texts.empty()) return;
  lines.push_back(LineDelimiter);
  // The lock belongs to this item's own entry for the modifier, not to the shared definition, and
  // is therefore looked up by Guid.
  if ((*item.Modifiers())[modifier.Guid()].IsLocked) lines.push_back(LockedModifierIndicator);
  Append(lines, texts);
}

void AddLevelGains(StatLines& lines, IInventoryItem& item) {
  // Collected apart from `lines`, because the heading may appear only if at least one gain follows
  // it.
  StatLines gains;
  for (auto modifier : item.LevelUpModifiersData()) Append(gains, modifier->GetLocalizedStats(item));
  if (gains.empty()) return;
  lines.push_back(SpaceDelimiter);
  lines.push_back(MasterText("Item Enhancement Level Upgrades"));
  Append(lines, gains);
}
}  // namespace

LocString EquipmentData::ReducibleStatInt(std::string_view form, std::string_view stateName, int value,
                                          const IInventoryItem& item, FunctionRef<std::string(int)> format,
                                          std::initializer_list<LocArg> additionalVariables) {
  auto text = [&](int number) { return format ? format(number) : NumberText(number); };
  const int reduced = RoundToInt(ReduceValueByDurability(item, float(value)));
  // Compared after rounding, so a loss too small to see is not marked. On a damaged item 10 is
  // shown with 7, but 1 becomes 0.7, rounds back to 1 and looks unreduced.
  const LocArg shown = reduced == value ? LocArg(text(value)) : Reduced(item, text(value), text(reduced));
  return StatLine(form, stateName, shown, additionalVariables);
}

LocString EquipmentData::ReducibleStatFloat(std::string_view form, std::string_view stateName, float value,
                                            const IInventoryItem& item,
                                            std::initializer_list<LocArg> additionalVariables) {
  const float reduced = ReduceValueByDurability(item, value);
  const std::string full = NumberText(value, "0%");
  // Compared before rounding, unlike the whole numbers. Without wear the value comes back
  // unchanged, so the exact comparison holds. On a damaged item 0.66 becomes 0.462 and is shown as
  // 66% with 46%.
  const LocArg shown = reduced == value ? LocArg(full) : Reduced(item, full, NumberText(reduced, "0%"));
  return StatLine(form, stateName, shown, additionalVariables);
}

LocString EquipmentData::Stat(std::string_view stateName, LocArg value) {
  return StatLine("n-stat", stateName, std::move(value), {});
}

StatLines EquipmentData::DurabilityTooltip(const IInventoryItem& item) {
  // An empty result lets callers append it without a test of their own.
  if (!IsStatsReducedByDurability(item)) return {};
  return {SpaceDelimiter,
          MasterText(IsBroken(item) ? "stat-reduced-by-low-durability-red" : "stat-reduced-by-low-durability-orange")};
}

// The sections follow a fixed order: unique mechanics, modifiers, their count, level gains. Each
// part brings its own delimiter in front, so one that is absent leaves no gap.
StatLines EquipmentData::GetModifiersStats(IInventoryItem& item) const {
  StatLines lines;
  for (auto& mechanic : _uniqueMechanics) AddMechanic(lines, *mechanic, item);

  const auto modifiers = item.ModifiersData();
  for (auto modifier : modifiers) AddModifier(lines, *modifier, item);
  if (!modifiers.empty()) {
    lines.push_back(LineDelimiter);
    // Counts every modifier of the item, including those that AddModifier left out for want of
    // text.
    lines.push_back(MasterText("size-80", Stat("Total Mods Count", NumberText(modifiers.size()))));
  }
  AddLevelGains(lines, item);
  return lines;
}
