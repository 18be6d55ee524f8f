/*
 * Spreads the guaranteed successes over a round of OfCount experiments, counting in saved
 * properties that go back to zero after the round.
 */
#include "game/save/schema/economy/randomizer_constraint.hpp"

#include "engine/math/scalar.hpp"

bool ObservableRandomizerConstraint::DoExperiment(RandomStream* rnd) {
  const int owed = GuaranteedCount - SuccessExperimentsCount, left = OfCount - ExperimentsCount;
  bool succeeds = owed >= left;
  if (!succeeds && owed != 0) {
    const float start = StartProbability;
    // With 1 of 10 and a StartProbability of 0, the first try has 0.1. After nine failures, the
    // tenth succeeds without a draw.
    CurrentProbability = start + (1 - start) * Clamp01(float(owed) / float(left));
    const double drawn = rnd ? rnd->Real() : Random::Value();
    succeeds = drawn <= CurrentProbability && CurrentProbability > 0;
  }

  ExperimentsCount += 1;
  if (succeeds) SuccessExperimentsCount += 1;
  if (ExperimentsCount >= OfCount) {
    ExperimentsCount = SuccessExperimentsCount = 0;
    CurrentProbability = StartProbability;
  }
  return succeeds;
}
