/*
 * Collects the lines that explain one stat, and decides how its numbers are rounded, written and
 * hinted. Add merges lines of the same source, and AddScaled sends its scaled copies through Add,
 * so they merge by the same rule. A merge has to keep value, count and formula in step, or the
 * text would contradict the number. Unit and hint come from one table of stat ranges, which the
 * static functions read through LookOf.
 */
#include "game/player/stats/explanation/hero_stat_sources.hpp"

#include "engine/math/scalar.hpp"
#include "game/core/nearly_equal.hpp"

namespace {
// One look for all stats from First to Last, both included, in the order of the enum.
struct StatLook {
  HeroStat First, Last;
  HeroStatUnit Unit;
  Name Hint;
};

const StatLook& LookOf(HeroStat stat) {
  using enum HeroStat;
  using Unit = HeroStatUnit;
  // Stats outside the table, such as Strength or AttackStaminaCost, are whole numbers without a
  // hint.
  static constexpr StatLook Plain{None, None, Unit::Integer, {}};
  // The first matching range wins. A range also covers what lies between its ends: RollDistance to
  // SkillCooldown includes MovementSpeed.
  static constexpr StatLook Looks[] = {
      {CarryWeight, CarryLimitHeavy, Unit::Decimal, "hero-stats-hint-weight"},
      {EquipLoad, EquipLoad, Unit::Tier, "hero-stats-hint-weight"},
      {Health, Health, Unit::Integer, "hero-stats-hint-health"},
      {HealthRegen, HealthRegen, Unit::PerSecond, "hero-stats-hint-health"},
      {Stamina, Stamina, Unit::Integer, "hero-stats-hint-stamina"},
      {StaminaRegen, StaminaRegen, Unit::PerSecond, "hero-stats-hint-stamina"},
      {Energy, Energy, Unit::Integer, "hero-stats-hint-energy"},
      {EnergyRegen, EnergyRegen, Unit::PerSecond, "hero-stats-hint-energy"},
      {EnergyShield, EnergyShield, Unit::Integer, "hero-stats-hint-energy-shield"},
      {EnergyShieldRegen, EnergyShieldRegen, Unit::PerSecond, "hero-stats-hint-energy-shield"},
      {AverageDamage, AverageDamage, Unit::Integer, "hero-stats-hint-average-damage"},
      {SlashDamage, SlashDamage, Unit::Integer, "hero-stats-hint-strength-damage"},
      {PierceDamage, PierceDamage, Unit::Integer, "hero-stats-hint-pierce-damage"},
      {StrikeDamage, CleaveDamage, Unit::Integer, "hero-stats-hint-strength-damage"},
      {FireDamage, PoisonDamage, Unit::Integer, "hero-stats-hint-elemental-damage"},
      {StrengthDamageScale, StrengthDamageScale, Unit::Percent, "hero-stats-hint-strength-bonus"},
      {StrengthDamageBonus, StrengthDamageBonus, Unit::Bonus, "hero-stats-hint-strength-bonus"},
      {PierceDamageScale, PierceDamageScale, Unit::Percent, "hero-stats-hint-pierce-bonus"},
      {PierceDamageBonus, PierceDamageBonus, Unit::Bonus, "hero-stats-hint-pierce-bonus"},
      {ShootAccuracy, ShootAccuracy, Unit::Percent, "hero-stats-hint-shoot-accuracy"},
      {HeadShot, HeadShot, Unit::Percent, "hero-stats-hint-head-shot"},
      {Thorns, ThornsFromArmour, Unit::Percent, "hero-stats-hint-thorns"},
      {AverageArmour, CleaveArmour, Unit::Integer, "hero-stats-hint-armour"},
      {ArmourEfficiency, ArmourEfficiency, Unit::Percent, "hero-stats-hint-armour-efficiency"},
      {FireResist, PoisonResist, Unit::Percent, "hero-stats-hint-resist"},
      {Block, Block, Unit::Percent, "hero-stats-hint-block"},
      {RollCost, RollCost, Unit::Integer, "hero-stats-hint-roll-cost"},
      {GearMass, GearMass, Unit::Tier, "hero-stats-hint-gear-mass"},
      {SprintStaminaCost, SprintStaminaCost, Unit::Decimal, {}},
      {RollDistance, SkillCooldown, Unit::Percent, {}},
      {StunResist, PierceResist, Unit::Percent, "hero-stats-hint-resist"},
      {DamageTaken, DamageTaken, Unit::Percent, "hero-stats-hint-damage-taken"},
      {ShieldReflect, ShieldReflect, Unit::Percent, {}},
      {FloorModifiers, FloorModifiers, Unit::Count, "hero-stats-hint-floor-modifiers"},
  };
  for (const StatLook& look : Looks)
    if (look.First <= stat && stat <= look.Last) return look;
  return Plain;
}

// Texts with values in them may read differently, so each keeps its own line.
bool IsSameText(const LocString& a, const LocString& b) {
  return a.Table == b.Table && a.Entry == b.Entry && a.Values().empty() && b.Values().empty();
}
}  // namespace

// `Op` is compared too, so a counted line never absorbs one that is only shown. Detail and
// IsPositive are not compared, and a merged line keeps those of the first.
bool HeroStatSource::IsSameSourceAs(const HeroStatSource& other) const {
  return Kind == other.Kind && Op == other.Op && Attribute == other.Attribute && Stat == other.Stat &&
         Slot == other.Slot && Set == other.Set && Mastery == other.Mastery && IsSameText(Name, other.Name);
}

float HeroStatSources::Sum() const {
  float sum = 0;
  for (const HeroStatSource& line : Lines) {
    // Lines before this one are dropped as well: Add 10, Set 5, Add 3 gives 5. Of several Set
    // lines, the first decides.
    if (line.Op == HeroStatSourceOp::Set) return line.Value;
    if (line.IsCounted()) sum += line.Value;
  }
  return sum;
}

HeroStatOperand HeroStatSources::Operand() const {
  return UnitOf(Stat) == HeroStatUnit::Percent ? HeroStatOperand::Percent : HeroStatOperand::Number;
}

float HeroStatSources::Add(HeroStatSource line) {
  auto same = std::ranges::find_if(Lines, [&](const HeroStatSource& own) { return own.IsSameSourceAs(line); });
  // `line` is moved from here, so its value is read from the new element.
  if (same == Lines.end()) return Lines.emplace_back(std::move(line)).Value;

  // Once either side has a formula, the other side's value has to join it as a plain term, or the
  // formula would no longer add up to the line's value. A plain 10 merged with 12 × 50% becomes 10
  // + 12 × 50%, and the value 16.
  if (same->Formula || line.Formula) {
    // This has to run before `same->Value` grows, or the new value would enter the formula twice.
    if (!same->Formula) same->Formula = HeroStatFormula::Of(HeroStatTerm::Value(same->Value, Operand()));
    if (line.Formula)
      same->Formula->Add(*line.Formula);
    else
      same->Formula->Add(HeroStatTerm::Value(line.Value, Operand()));
  }
  same->Value += line.Value;
  same->Count += line.Count;
  // Returns the increment and not the merged total, because callers add up the results of several
  // calls.
  return line.Value;
}

void HeroStatSources::AddScaled(const HeroStatSources& other, float factor) {
  // Each line is copied, so the scaling leaves `other` as it was.
  for (HeroStatSource line : other.Lines) {
    // A factor near 1 changes nothing, and skipping it keeps a pointless "× 100%" out of the text.
    if (line.IsCounted() && !NearlyEqual(factor, 1)) {
      if (line.Formula)
        line.Formula->Scale(factor);
      else
        line.Formula = HeroStatFormula::Of(ShareOf(line.Value, factor));
      // This comes last, because ShareOf needs the unscaled value: 10 with factor 0.3 is explained
      // as 10 × 30%, then becomes 3.
      line.Value *= factor;
    }
    Add(std::move(line));
  }
}

HeroStatTerm HeroStatSources::ShareOf(float value, float factor) const {
  // A factor close to one over a whole number becomes a division. For 0.5, parts is 2 and 2 × 0.5
  // is 1, so it divides by 2. For 0.3, parts is 3 and 3 × 0.3 is only 0.9, so it stays × 30%. A
  // factor of 0 leads to infinity × 0, which is NaN and fails the comparison, so it becomes × 0%.
  const float parts = std::nearbyint(1 / factor);
  if (std::abs(parts * factor - 1) < 0.001f) return HeroStatTerm::Ratio(value, Operand(), parts);
  return HeroStatTerm::Times(value, Operand(), factor, HeroStatOperand::Percent);
}

void HeroStatSources::RemoveZeroLines() {
  std::erase_if(Lines, [&](const HeroStatSource& line) { return IsZeroLine(line); });
}

HeroStatUnit HeroStatSources::UnitOf(HeroStat stat) { return LookOf(stat).Unit; }

Name HeroStatSources::HintKey(HeroStat stat) { return LookOf(stat).Hint; }

bool HeroStatSources::RoundsToZero(HeroStat stat, float value) {
  switch (UnitOf(stat)) {
    case HeroStatUnit::Decimal:
    case HeroStatUnit::PerSecond: return std::abs(value) < 0.005f;
    // Compared before Format multiplies by 100: 0.00004 would be 0.004%, too little for two
    // decimals.
    case HeroStatUnit::Percent: return std::abs(value) < 0.00005f;
    default: return std::abs(value) < 0.05f;
  }
}

std::string HeroStatSources::Format(HeroStat stat, float value, bool isSigned) {
  constexpr std::string_view Signed = "+0.##;-0.##;0", Unsigned = "0.##";
  switch (UnitOf(stat)) {
    case HeroStatUnit::Decimal: return NumberText(value, isSigned ? Signed : Unsigned);
    case HeroStatUnit::Percent: {
      // These three carry a plus sign even without `isSigned`: 0.25 reads "+25%" instead of "25%".
      const bool isIncrease =
          stat == HeroStat::StrengthDamageScale || stat == HeroStat::PierceDamageScale || stat == HeroStat::DamageTaken;
      return NumberText(value * 100, isSigned || isIncrease ? Signed : Unsigned) + "%";
    }
    // PerSecond and Bonus use a signed format and Tier an unsigned one, whatever `isSigned` says.
    case HeroStatUnit::PerSecond: return LocString("Master", "{0}/s", NumberText(value, Signed)).Resolve();
    case HeroStatUnit::Bonus: return NumberText(value, "+0;-0;+0");
    case HeroStatUnit::Tier: return NumberText(value, Unsigned);
    // Signed values keep one decimal, so that a small part such as +0.4 doesn't read as 0.
    // Unsigned ones are rounded to whole numbers.
    default: return isSigned ? NumberText(value, "+0.#;-0.#;0") : NumberText(RoundToInt(value));
  }
}
