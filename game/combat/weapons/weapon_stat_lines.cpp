// The lines in the tooltip of a weapon or shield.
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace {
constexpr auto Space = LocalizedStatEntryElements::SpaceDelimiter;

// Writes the sign for zero too, so a shield without armour shows "+0" in its headline.
constexpr auto WithPlus = [](int value) { return fmt::format("+{}", value); };
// The text is looked up by the type's Guid, so a damage type with a new Guid needs new entries
// under both prefixes.
std::string KeyOf(std::string_view prefix, DamageType type) { return fmt::format("{}{}", prefix, type.Guid()); }
std::string Written(float value, std::string_view pattern) { return NumberText(value, pattern, Culture::Current()); }
}  // namespace

StatLines WeaponData::GetLocalizedStats(IInventoryItem& item) const {
  StatLines lines = IsShield() ? ShieldHeadlines(item) : WeaponHeadlines(item);
  Append(lines, DrawDamages(item));
  Append(lines, GetModifiersStats(item));
  lines.push_back(Space);

  lines.push_back(LocString("Master", "stat-blocking"));
  // This is the same for all shields: 1 written as a percentage, 100%. It depends on neither the
  // item nor its wear.
  if (IsShield()) lines.push_back(Stat("Chance to Block Arrows", Written(1, "0%")));
  // Passes the value from before wear, along with the item.
  lines.push_back(
      ReducibleStatFloat("n-stat", "Damage Reduction", CalculateModifiedBlockingDamageReduction(&item), item));
  // The price of blocking comes straight from the definition, so no modifier of the item shows
  // here.
  lines.push_back(Stat("Stamina Use", _blockingStaminaPrice));
  Append(lines, DurabilityTooltip(item));
  return lines;
}

StatLines WeaponData::ShieldHeadlines(IInventoryItem& item) const {
  const std::vector<DamagePair> armour = CalculateModifiedArmour(&item);
  int sum = 0;
  for (const DamagePair& pair : armour) sum += pair.TotalValue();
  // The headline is the mean over the armour types: 10, 20 and 25 add up to 55, and 55 / 3 is
  // rounded to 18. The casts keep the fraction for the rounding, and the test for an empty list
  // avoids dividing by zero.
  const int average = armour.empty() ? 0 : RoundToInt(float(sum) / float(armour.size()));

  StatLines lines{ReducibleStatInt("stat-main", "Total Armour", average, item, WithPlus)};
  for (const DamagePair& pair : armour)
    lines.push_back(ReducibleStatInt("n-stat", KeyOf("armour-type-", pair.Type), pair.TotalValue(), item, WithPlus));
  lines.push_back(Space);
  return lines;
}

StatLines WeaponData::WeaponHeadlines(IInventoryItem& item) const {
  int damage = 0;
  // Effects that last but do no damage stay out of the sum. With 20 physical damage, 6 damage over
  // time and a status effect of 15, the headline is 26.
  for (const DamagePair& pair : CalculateModifiedDamage(&item))
    if (!pair.Type.IsStatusEffectOverTime() || pair.Type.IsDamageOverTime()) damage += pair.TotalValue();
  StatLines lines{ReducibleStatInt("stat-main", "Base Damage", damage, item)};

  const int stamina = CalculateStaminaPrice(&item), mana = CalculateManaPrice(&item);
  // If masteries lower the price, the line shows both prices. A price of 0 gets no line in either
  // case.
  if (stamina > 0 && IsStaminaPriceReducedByMasteries())
    lines.push_back(Stat("Stamina Use",
                         LocString("Master", "reduced-value-positive", stamina, CalculateReducedStaminaPrice(&item))));
  else if (stamina > 0)
    lines.push_back(Stat("Stamina Use", stamina));
  if (mana > 0) lines.push_back(Stat("Mana Use", mana));
  // The space belongs to the price lines, so it is left out when neither was written.
  if (stamina > 0 || mana > 0) lines.push_back(Space);

  if (RegeneratesMana()) {
    // The pattern writes the sign and at most two decimals, so 1.5 becomes +1.5 in a culture with
    // a decimal point.
    lines.push_back(LocString("Master", "n-stat-positive", LocString("Master", "Mana Regen Per Sec"),
                              Written(RolledManaRegeneration(item), "+0.##;-0.##;0")));
    lines.push_back(Space);
  }
  return lines;
}

StatLines WeaponData::DrawDamages(IInventoryItem& item) const {
  StatLines lines;
  // Added damages are left out here but counted in the headline, so these lines needn't add up to
  // it.
  for (const DamagePair& pair : CalculateOnlyBaseModifiedDamage(&item)) {
    const std::string key = KeyOf("damage-type-", pair.Type);
    const int total = pair.TotalValue();
    if (pair.Type.Is(DamageType::Physical)) {  // has no duration, and is the only damage that wear lowers
      lines.push_back(ReducibleStatInt("n-stat", key, total, item));
    } else if (pair.Type.IsDamageOverTime()) {
      // Has to be asked before the status effects, since a type may count as both and would then
      // get the wrong line.
      if (total > 0)
        lines.push_back(LocString("Master", "n-stat-over-sec-positive", MasterText(key), total, pair.Duration));
    } else if (pair.Type.IsStatusEffectOverTime()) {
      // The duration decides here, not the amount: an effect with a total of 0 that lasts 3
      // seconds is still shown.
      if (pair.Duration > 0)
        lines.push_back(LocString("Master", "n-status-for-sec-positive", MasterText(key), total, pair.Duration));
    } else {
      lines.push_back(LocString("Master", "n-stat-positive", MasterText(key), total));
    }
  }
  return lines;
}
