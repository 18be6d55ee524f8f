/*
 * Covers how a stat explains itself and how it is cached. Formulas must give a text and a value
 * that agree, source lines must merge and scale without breaking their formulas, and a cached stat
 * must recompute only when it is read after a change upstream.
 */
#include <gtest/gtest.h>

#include "game/player/stats/cached_stat.hpp"
#include "game/player/stats/explanation/hero_stat_sources_recording.hpp"

namespace {
namespace Record = HeroStatSourcesRecording;
using Term = HeroStatTerm;
using enum HeroStatOperand;

HeroStatFormula FormulaOf(std::initializer_list<Term> terms) {
  HeroStatFormula formula;
  for (const Term& term : terms) formula.Add(term);
  return formula;
}

TEST(StatFormula, ReadsAsItComputes) {
  // The terms of a formula are summed, and the text folds them where it can: 6 × 50% and 10 × 50%
  // become 16 × 50%, which is 8. A multiplier term brings only the increase, so 120 × 1.5 gives 60
  // and needs the value of 120 beside it to reach 180. Each floor is rounded by itself, 3 + 3 and
  // not 7. Plain numbers mixed with a bare percentage still have a value but no text.
  const struct {
    HeroStatFormula Formula;
    std::string Text;
    float Value;
  } cases[] = {
      {FormulaOf({Term::Value(10), Term::Times(12, Number, 0.5f, Percent)}), "10 + 12 × 50%", 16},
      {FormulaOf({Term::PercentOf(0.2f, 50), Term::Value(-3)}), "+20% × 50 - 3", 7},
      {FormulaOf({Term::Value(10), Term::PercentOf(-0.2f, 50)}), "10 - 20% × 50", 0},
      {FormulaOf({Term::Multiplier(120, 1.5f), Term::Value(120)}), "120 × 1.5", 180},
      {FormulaOf({Term::Times(6, Number, 0.5f, Percent), Term::Times(10, Number, 0.5f, Percent)}), "16 × 50%", 8},
      {FormulaOf({Term::PerPoint(50, 0.05f, Number, 4)}), "(50 - 4) × 0.05", 2.3f},
      {FormulaOf({Term::Range(15, 10, 20, 0.5f, Percent)}), "(15 - 10) ÷ 20 × 50%", 0.125f},
      {FormulaOf({Term::Floor(7, 2), Term::Floor(7, 2), Term::Full(0)}), "7 ÷ 2 → 3 + 7 ÷ 2 → 3", 6},
      {FormulaOf({Term::Value(1), Term::Value(0.5f, Percent)}), "nothing", 1.5f},
  };
  for (const auto& [formula, text, value] : cases) {
    EXPECT_EQ(formula.Format().value_or("nothing"), text);
    EXPECT_NEAR(formula.Evaluate(), value, 1e-5) << text;
  }
}

TEST(StatSources, ShowValuesInTheUnitOfTheirStat) {
  EXPECT_EQ(HeroStatSources::Format(HeroStat::DamageTaken, 0.1f), "+10%");
  EXPECT_EQ(HeroStatSources::Format(HeroStat::FireResist, 0.1f), "10%");
  EXPECT_EQ(HeroStatSources::Format(HeroStat::HealthRegen, 2.5f), "+2.5/s");
  EXPECT_EQ(HeroStatSources::Format(HeroStat::StrengthDamageBonus, 0), "+0");
  // Health is shown in whole numbers unless the last argument asks for the fraction.
  EXPECT_EQ(HeroStatSources::Format(HeroStat::Health, 2.5f), "2");
  EXPECT_EQ(HeroStatSources::Format(HeroStat::Health, -2.5f, true), "-2.5");
}

TEST(StatSources, MergeLinesOfOneSourceAndKeepTheirFormulasTrueWhenScaled) {
  HeroStatSources one(HeroStat::AverageDamage);
  Record::Base(&one, 10.f);
  Record::Base(&one, 3.f, Term::Floor(7, 2));
  Record::Attribute(&one, HeroAttribute::Strength, 8);
  Record::Attribute(&one, HeroAttribute::Dexterity, 0.04f);
  Record::Stat(&one, HeroStat::CarryWeight, 99, {}, HeroStatSourceOp::Info);
  // Dexterity's 0.04 is small enough to be dropped as zero, and the two base entries share one
  // line. That leaves base, Strength and the info line.
  one.RemoveZeroLines();
  ASSERT_EQ(one.Lines.size(), 3u);
  EXPECT_EQ(one.Lines[0].Formula->Format(), "10 + 7 ÷ 2 → 3");

  HeroStatSources half(HeroStat::AverageDamage);
  half.AddScaled(one, 0.5f);
  // Half of 13 + 8. The info line is neither summed nor scaled, so its 99 stays as it is.
  EXPECT_FLOAT_EQ(half.Sum(), 10.5f);
  EXPECT_FLOAT_EQ(half.Lines[0].Formula->Evaluate(), 6.5f);
  EXPECT_EQ(half.Lines[1].Formula->Format(), "8 ÷ 2");
  EXPECT_EQ(half.Lines[2].Value, 99);

  // A line that sets the value overrides what the others add up to.
  Record::Base(&half, 20, {}, HeroStatSourceOp::Set);
  EXPECT_EQ(half.Sum(), 20);
}

TEST(CachedStat, ComputesOnceAfterAnyNumberOfChangesUpstream) {
  Entity owner;
  int input = 1, runs = 0;
  Event<int> inputChanged;
  CachedStat<int> first(&owner, [&] { return input; });
  CachedStat<int> second(&owner,
                         [&] {
                           ++runs;
                           return first * 2;
                         },
                         {&first});
  first.SetDirtyOn(inputChanged);
  EXPECT_EQ(second + second, 4);

  // Changing the input alone leaves the old result of 2 in place; only the event marks the stats
  // as dirty.
  input = 5;
  EXPECT_EQ(second.Value(), 2);
  inputChanged.Raise(5);
  inputChanged.Raise(5);
  // Two events lead to one computation, 5 × 2 = 10, and the second read takes it from the cache.
  EXPECT_EQ(second + second, 20);
  EXPECT_EQ(runs, 2);
}
}  // namespace
