// A random yes or no with a guaranteed number of successes.
#pragma once
#include "engine/core/random.hpp"
#include "game/core/items_container.hpp"

// Exactly GuaranteedCount of every OfCount experiments succeed. The fewer experiments are left for the missing
// successes, the higher the probability.
struct ObservableRandomizerConstraint : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> GuaranteedCount{this, "GuaranteedCount", 1}, OfCount{this, "OfCount", 10};
  ObservableProperty<float> StartProbability{this, "StartProbability"}, CurrentProbability{this, "CurrentProbability"};
  ObservableProperty<int> SuccessExperimentsCount{this, "SuccessExperimentsCount"};
  ObservableProperty<int> ExperimentsCount{this, "ExperimentsCount"};

  float LossyProbability() const { return OfCount == 0 ? 0 : float(GuaranteedCount / OfCount); }  // rounded down
  bool DoExperiment(RandomStream* rnd = nullptr);                                                 // whether it succeeds
};
using RandomizerConstraintCollection = AutoExpandItemsContainer<ObservableRandomizerConstraint>;
