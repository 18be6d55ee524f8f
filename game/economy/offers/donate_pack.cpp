/*
 * Describes a bundle of rewards, compares its worth with another's and remembers in the shared
 * storage that it was taken.
 */
#include "game/economy/offers/donate_pack.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DonatePack);

void DonatePack::Describe(Fields& f) {
  f("title", _title, Fill::Required);
  f("rewards", _rewards, Fill::Required);
  f("worth", _worth);
}

void DonatePack::Validate(Checker& check) const { check.Expect(!_rewards.empty(), "is empty"); }

// A worth of 30 against 40 gives 0.25. If the dearer pack has no worth, the result is 0 instead of
// a division by zero.
double DonatePack::DiscountAgainst(const DonatePack& dearer) const {
  return dearer._worth > 0 ? 1 - double(_worth) / dearer._worth : 0;
}

// The key is the asset's name, so a renamed pack counts as not taken.
ObservableProperty<bool>& DonatePack::TakenStore() const {
  return Facade::Storage->SharedStorage->PlayerCache.IapLocalCache.PacksTaken[AssetName()].State;
}
