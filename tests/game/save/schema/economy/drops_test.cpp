/*
 * Checks the record of drops already given, and a randomizer that keeps a promise such as 3
 * successes in 7 trials. It counts trials and successes, adjusts the chance as it goes, and starts
 * afresh when the window is full.
 */
#include "game/save/schema/economy/drops.hpp"

#include "game/save/schema/economy/randomizer_constraint.hpp"

TEST(DropSetState, KnowsWhatWasGivenAndWhere) {
  auto sets = Make<DropSets>("DropSets");
  auto& set = (*sets)["set"];
  const Guid item = Guid::New();
  EXPECT_FALSE(set.HasTaken("chest") || set.IsTaken(item));
  EXPECT_EQ(set.Count(), 0);
  set["chest"].State = item;
  // Asking for an entry creates it without an item, which must not count as taken.
  set["enemy/1"];
  EXPECT_TRUE(set.HasTaken("chest") && set.IsTaken(item));
  EXPECT_FALSE(set.HasTaken("enemy/1"));
}

TEST(RandomizerConstraint, SucceedsAsOftenAsItGuarantees) {
  RandomStream chance(7);
  for (auto [guaranteed, of] : {std::pair(1, 10), {3, 7}, {2, 2}, {0, 4}, {1, 1}}) {
    auto constraint = Make<ObservableRandomizerConstraint>("hammer");
    constraint->GuaranteedCount = guaranteed;
    constraint->OfCount = of;
    for (int window = 0; window < 50; ++window) {
      int successes = 0;
      // Odd windows draw from the seeded stream and even ones from the default source; the promise
      // must hold with both.
      for (int i = 0; i < of; ++i) successes += constraint->DoExperiment(window % 2 ? &chance : nullptr);
      EXPECT_EQ(successes, guaranteed) << "of " << of;
      EXPECT_EQ(constraint->ExperimentsCount, 0);
      EXPECT_EQ(constraint->SuccessExperimentsCount, 0);
    }
  }
}

TEST(RandomizerConstraint, RaisesTheChanceAsTrialsRunOut) {
  auto constraint = Make<ObservableRandomizerConstraint>("hammer");
  constraint->StartProbability = 0.2f;
  constraint->ExperimentsCount = 5;
  constraint->DoExperiment();
  // The chance rises above its start of 0.2 to 0.2 + 0.8 / 5 = 0.36.
  EXPECT_FLOAT_EQ(constraint->CurrentProbability, 0.2f + 0.8f / 5);

  constraint->StartProbability = -2;
  constraint->SuccessExperimentsCount = 0;
  EXPECT_FALSE(constraint->DoExperiment());
  // A negative chance isn't raised to 0; it simply can't succeed.
  EXPECT_LT(constraint->CurrentProbability, 0);
}
