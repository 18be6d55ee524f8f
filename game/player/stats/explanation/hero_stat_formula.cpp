/*
 * Keeps a sum of terms, merges like ones as they arrive, and turns the sum into a number or a
 * text. Evaluate counts each term, while Format skips those near zero.
 */
#include "game/player/stats/explanation/hero_stat_formula.hpp"

#include "game/core/nearly_equal.hpp"

std::optional<HeroStatFormula> HeroStatFormula::Of(const std::optional<HeroStatTerm>& term) {
  if (!term) return std::nullopt;
  HeroStatFormula formula;
  formula.Add(*term);
  return formula;
}

// A lone term is shown even at zero, or the text would be empty.
bool HeroStatFormula::IsShown(const HeroStatTerm& term) const {
  return _terms.size() == 1 || !NearlyEqual(term.Evaluate(), 0);
}

void HeroStatFormula::Add(const HeroStatTerm& term) {
  // Merging adds up the operands alone, so it relies on CanMergeWith to accept only terms that
  // agree in the rest.
  auto like = std::ranges::find_if(_terms, [&](const HeroStatTerm& own) { return own.CanMergeWith(term); });
  if (like == _terms.end())
    _terms.push_back(term);
  else
    like->Operand += term.Operand;
}

void HeroStatFormula::Add(const HeroStatFormula& formula) {
  for (const HeroStatTerm& term : formula._terms) Add(term);
}

void HeroStatFormula::Scale(float factor) {
  for (HeroStatTerm& term : _terms) term = term.Scaled(factor);
}

float HeroStatFormula::Evaluate() const {
  float sum = 0;
  for (const HeroStatTerm& term : _terms) sum += term.Evaluate();
  return sum;
}

std::optional<std::string> HeroStatFormula::Format() const {
  if (auto text = ScaledValueText()) return text;

  std::string text;
  bool explains = false;
  for (const HeroStatTerm& term : _terms) {
    if (!IsShown(term)) continue;
    // Skipped terms don't count as an explanation: 10 + 0 × 50% gives nullopt, just as a plain 10
    // does.
    explains |= term.Kind != HeroStatTermKind::Value;
    const bool leading = text.empty();
    if (!leading) text += term.IsNegative() ? " - " : " + ";
    text += term.Format(leading);
  }
  return explains ? std::optional(text) : std::nullopt;
}

// Returns "120 × 1.5" for a value and a multiplier of just that value, which reads better than their sum. Nullopt for
// all other formulas.
std::optional<std::string> HeroStatFormula::ScaledValueText() const {
  if (_terms.size() != 2) return std::nullopt;
  auto value = std::ranges::find(_terms, HeroStatTermKind::Value, &HeroStatTerm::Kind);
  auto multiplier = std::ranges::find(_terms, HeroStatTermKind::Multiplier, &HeroStatTerm::Kind);
  // If the multiplier applies to 100 but the value is 120, the short form would be wrong, and
  // Format falls back to the sum.
  if (value == _terms.end() || multiplier == _terms.end() || !NearlyEqual(value->Operand, multiplier->Operand))
    return std::nullopt;
  return value->Format(true) + " " + multiplier->Format(false);
}
