/*
 * Keeps one arithmetic step so that its number and its text come from the same fields. The
 * factories fill Operand, Factor, Divisor and Offset, and Kind decides how Evaluate and Format
 * combine them, so a new kind needs a case in both and a decision in IsLinear. IsLinear in turn
 * steers CanMergeWith and Scaled, which work through the operand alone where the result grows in
 * proportion to it. Percentages stay fractions and are multiplied by 100 only for the text.
 */
#include "game/player/stats/explanation/hero_stat_term.hpp"

#include "engine/localisation/number_format.hpp"
#include "engine/math/scalar.hpp"
#include "game/core/nearly_equal.hpp"

namespace {
using TermKind = HeroStatTermKind;

std::string Plain(float value) { return NumberText(value, std::abs(value) < 1 ? "0.##" : "0.#"); }
}  // namespace

HeroStatTerm HeroStatTerm::Value(float value, HeroStatOperand unit) { return {TermKind::Value, value, unit}; }

HeroStatTerm HeroStatTerm::Times(float operand, HeroStatOperand unit, float factor, HeroStatOperand factorUnit,
                                 float divisor) {
  return {TermKind::Times, operand, unit, factor, factorUnit, divisor};
}

HeroStatTerm HeroStatTerm::PercentOf(float percent, float of, HeroStatOperand unit) {
  // The base becomes the operand and the percentage the factor, so merging and scaling act on the
  // base: 20% of 50 is stored as 50 and 0.2, and evaluates to 10.
  return {TermKind::PercentOf, of, unit, percent, Percent};
}

HeroStatTerm HeroStatTerm::Ratio(float operand, HeroStatOperand unit, float divisor) {
  return {.Kind = TermKind::Ratio, .Operand = operand, .Unit = unit, .Divisor = divisor};
}

HeroStatTerm HeroStatTerm::Floor(int operand, int divisor) {
  return {.Kind = TermKind::Floor, .Operand = float(operand), .Divisor = float(divisor)};
}

HeroStatTerm HeroStatTerm::Minus(float operand, float subtrahend) {
  return {.Kind = TermKind::Minus, .Operand = operand, .Offset = subtrahend};
}

HeroStatTerm HeroStatTerm::Range(float operand, float offset, float divisor, float span, HeroStatOperand spanUnit) {
  return {TermKind::Range, operand, Number, span, spanUnit, divisor, offset};
}

HeroStatTerm HeroStatTerm::PerPoint(float points, float perPoint, HeroStatOperand unit, float offset) {
  return {.Kind = TermKind::PerPoint, .Operand = points, .Factor = perPoint, .FactorUnit = unit, .Offset = offset};
}

HeroStatTerm HeroStatTerm::Multiplier(float operand, float multiplier) {
  return {.Kind = TermKind::Multiplier, .Operand = operand, .Factor = multiplier};
}

HeroStatTerm HeroStatTerm::Full(float operand) { return {TermKind::Full, operand}; }

float HeroStatTerm::Evaluate() const {
  switch (Kind) {
    case TermKind::Value:
    case TermKind::Full: return Operand;
    case TermKind::Times: return Operand * Factor / Divisor;
    case TermKind::PercentOf: return Operand * Factor;
    case TermKind::Ratio: return Operand / Divisor;
    case TermKind::Floor: return std::floor(Operand / Divisor);
    case TermKind::Minus: return Operand - Offset;
    // The clamp keeps the result between 0 and the span. With offset 10, divisor 20 and span 0.5,
    // an operand of 15 gives 0.25 × 0.5 = 0.125, and one of 40 gives 0.5.
    case TermKind::Range: return Clamp01((Operand - Offset) / Divisor) * Factor;
    case TermKind::PerPoint: return (Operand - Offset) * Factor;
    // Counts only the gain: 40 with multiplier 1.5 yields 20, not 60.
    case TermKind::Multiplier: return Operand * (Factor - 1);
  }
  return 0;
}

bool HeroStatTerm::IsLinear() const {
  return Kind != TermKind::Floor && Kind != TermKind::Minus && Kind != TermKind::Range && Kind != TermKind::PerPoint;
}

// Operand is left out of the comparison, as it is what gets added: 20% of 50 and 20% of 30 become
// 20% of 80, which is 16 either way.
bool HeroStatTerm::CanMergeWith(const HeroStatTerm& other) const {
  return IsLinear() && Kind == other.Kind && Unit == other.Unit && FactorUnit == other.FactorUnit &&
         NearlyEqual(Factor, other.Factor) && NearlyEqual(Divisor, other.Divisor) && NearlyEqual(Offset, other.Offset);
}

HeroStatTerm HeroStatTerm::WithOperand(float operand) const {
  HeroStatTerm term = *this;
  term.Operand = operand;
  return term;
}

HeroStatTerm HeroStatTerm::Scaled(float factor) const {
  if (IsLinear()) return WithOperand(Operand * factor);
  const bool countsInFactorUnit = Kind == TermKind::Range || Kind == TermKind::PerPoint;
  // The operand can't carry the factor here: 7 ÷ 2 → 3 doubled must be 6, but 14 ÷ 2 would give 7.
  // The result takes the unit in which Evaluate counts for this kind.
  return Value(Evaluate() * factor, countsInFactorUnit ? FactorUnit : Unit);
}

std::string HeroStatTerm::Format(bool leading) const {
  switch (Kind) {
    case TermKind::Value: return NumberText(leading ? Operand : std::abs(Operand), Unit);
    case TermKind::Times:
      return NumberText(Operand, Unit) + " × " + NumberText(Factor, FactorUnit) +
             (NearlyEqual(Divisor, 1) ? "" : " ÷ " + Plain(Divisor));
    case TermKind::PercentOf:
      return (leading && Factor >= 0 ? "+" : "") + NumberText(leading ? Factor : std::abs(Factor), FactorUnit) + " × " +
             NumberText(Operand, Unit);
    case TermKind::Ratio: return NumberText(Operand, Unit) + " ÷ " + Plain(Divisor);
    case TermKind::Floor: return Plain(Operand) + " ÷ " + Plain(Divisor) + " → " + Plain(Evaluate());
    case TermKind::Minus: return Plain(Operand) + " - " + Plain(Offset);
    case TermKind::Range: return Points() + " ÷ " + Plain(Divisor) + " × " + NumberText(Factor, FactorUnit);
    case TermKind::PerPoint: return Points() + " × " + Rate(Factor, FactorUnit);
    // The :: picks the free function that takes a pattern; the static member of the same name
    // would hide it.
    case TermKind::Multiplier: return "× " + ::NumberText(Factor, "0.##");
    case TermKind::Full: return Plain(Operand) + " × 100%";
  }
  return {};
}

std::string HeroStatTerm::Points() const {
  return NearlyEqual(Offset, 0) ? Plain(Operand) : "(" + Plain(Operand) + " - " + Plain(Offset) + ")";
}

std::string HeroStatTerm::NumberText(float value, HeroStatOperand unit) {
  return unit == Percent ? Plain(value * 100) + "%" : Plain(value);
}

// A rate is often small, so rounding shows: 0.01375 reads 1.375% here, but 1.4% through the member
// NumberText.
std::string HeroStatTerm::Rate(float value, HeroStatOperand unit) {
  return unit == Percent ? ::NumberText(value * 100, "0.###") + "%" : ::NumberText(value, "0.###");
}
