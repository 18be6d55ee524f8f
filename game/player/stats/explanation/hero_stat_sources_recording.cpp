/*
 * Turns each number of a formula into a line of the explanation and hands the number back, so that
 * a call can stand inside the expression. The functions fill in the fields that identify their
 * kind of source and go through the local Add, which attaches the term and leaves merging to
 * HeroStatSources. Note bypasses that path, and Clamp adds no line but marks the explanation as
 * capped.
 */
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"

#include "game/core/nearly_equal.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/items/modifiers/modification.hpp"
#include "game/masteries/mastery_skill_data.hpp"

namespace HeroStatSourcesRecording {
namespace {
using Kind = HeroStatSourceKind;

// Without a term the line has no formula, and a merge then adds up values alone unless the other
// line has one.
float Add(HeroStatSources& sources, HeroStatSource line, const Term& term) {
  line.Formula = HeroStatFormula::Of(term);
  return sources.Add(std::move(line));
}
}  // namespace

float Base(HeroStatSources* sources, float value, const Term& term, Op op, const LocString& name,
           const LocString& detail) {
  if (!sources) return value;
  return Add(*sources, {.Kind = Kind::Base, .Op = op, .Value = value, .Name = name, .Detail = detail}, term);
}

int Base(HeroStatSources* sources, int value, const Term& term) {
  // The cast selects the float overload; without it, this function would call itself. The int is
  // returned directly, since a float holds whole numbers exactly only up to 16,777,216.
  Base(sources, float(value), term);
  return value;
}

float Attribute(HeroStatSources* sources, HeroAttribute attribute, float value, const Term& term) {
  if (!sources) return value;
  return Add(*sources, {.Kind = Kind::Attribute, .Value = value, .Attribute = attribute}, term);
}

int Attribute(HeroStatSources* sources, HeroAttribute attribute, int value, const Term& term) {
  Attribute(sources, attribute, float(value), term);
  return value;
}

int StatPoints(HeroStatSources* sources, int points, int perPoint) {
  const int value = points * perPoint;
  // 3 points at 5 each give a line with value 15, count 3 and the formula 3 × 5.
  if (sources)
    Add(*sources, {.Kind = Kind::StatPoints, .Value = float(value), .Count = points},
        HeroStatTerm::Times(float(points), HeroStatTerm::Number, float(perPoint), HeroStatTerm::Number));
  return value;
}

float Equipment(HeroStatSources* sources, const IEquipmentSlot& slot, float value, const Term& term, Op op,
                const LocString& detail) {
  if (!sources) return value;
  // The slot's address tells the lines apart: two values from one slot with the same `op` merge,
  // those from two slots don't.
  return Add(*sources, {.Kind = Kind::Equipment, .Op = op, .Value = value, .Slot = &slot, .Detail = detail}, term);
}

float SetBonus(HeroStatSources* sources, const EquipmentSetData& set, float value, const Term& term, Op op,
               const LocString& detail) {
  if (!sources) return value;
  return Add(*sources, {.Kind = Kind::SetBonus, .Op = op, .Value = value, .Set = &set, .Detail = detail}, term);
}

float Mastery(HeroStatSources* sources, const MasterySkillData* skill, float value, const Term& term, Op op) {
  // A missing or inactive node suppresses only the line. The value still goes back into the
  // formula, so the caller has to pass one that is right for that case.
  if (!sources || !skill || !skill->IsActive()) return value;
  return Add(*sources, {.Kind = Kind::Mastery, .Op = op, .Value = value, .Mastery = skill}, term);
}

int Mastery(HeroStatSources* sources, const MasterySkillData* skill, int value) {
  Mastery(sources, skill, float(value));
  return value;
}

float Effect(HeroStatSources* sources, const LocString& name, float value, const Term& term, const LocString& detail) {
  if (!sources) return value;
  return Add(*sources, {.Kind = Kind::Effect, .Value = value, .Name = name, .Detail = detail}, term);
}

float Stat(HeroStatSources* sources, HeroStat stat, float value, const Term& term, Op op) {
  if (!sources) return value;
  return Add(*sources, {.Kind = Kind::Stat, .Op = op, .Value = value, .Stat = stat}, term);
}

void Note(HeroStatSources* sources, const LocString& name, const LocString& detail, std::optional<bool> isPositive) {
  if (!sources) return;
  sources->Lines.push_back(
      {.Kind = Kind::Effect, .Op = Op::Note, .Name = name, .Detail = detail, .IsPositive = isPositive});
}

float ScaledByEffect(HeroStatSources* sources, const LocString& name, float value, float scale) {
  // Only the difference is recorded, as `value` itself has its own lines: 120 scaled by 1.5
  // returns 180 and records 60, and a scale of 0.8 records -24.
  if (sources && !NearlyEqual(scale, 1))
    Effect(sources, name, value * scale - value, HeroStatTerm::Multiplier(value, scale));
  return value * scale;
}

Term ModificationTerm(const HeroStatSources* sources, const Modification& modification, float baseValue) {
  // Other value types get no term, so their line shows just its value.
  if (!sources || modification.ValueType != ModValueType::PercentFromBase) return std::nullopt;
  return HeroStatTerm::PercentOf(modification.Value, baseValue, sources->Operand());
}

float Clamp(HeroStatSources* sources, float value, std::optional<float> min, std::optional<float> max) {
  float result = value;
  if (min) result = std::max(result, *min);
  if (max) result = std::min(result, *max);
  // The lines keep their unlimited values, so their sum may differ from the result. With a max of
  // 0.75, 0.9 returns 0.75 and 0.9 is kept as the uncapped value. Raising a value to `min` marks
  // it too.
  if (sources && !NearlyEqual(result, value)) sources->SetCapped(value);
  return result;
}
}  // namespace HeroStatSourcesRecording
