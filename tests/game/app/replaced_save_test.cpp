// While a hero is played, a copy from another device may replace the save that all heroes share. Its records are then
// created anew, and must have the same listeners.
#include <set>

#include "game/core/observable_tree_serializer.hpp"
#include "game/items/usable/endless_tools.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
template <class... T> bool IsAnyHeard(TreeElement& value) {
  auto isHeard = [&](auto* typed) { return typed && !typed->ValueChanged.IsEmpty(); };
  return (isHeard(As<IObservableProperty<T>>(&value)) || ...);
}

// The paths of all sections and values that have listeners.
std::set<std::string> Heard(PropertiesContainer& tree) {
  std::set<std::string> paths;
  for (auto& section : tree.Query<PropertiesContainer>(true)) {
    if (!section.Changed.IsEmpty() || !section.PropertyAdded.IsEmpty() || !section.PropertyRemoved.IsEmpty())
      paths.insert(section.Path());
    for (auto& value : section.ShallowQuery<IObservableProperty<>>())
      if (IsAnyHeard<void, bool, int, int64_t, float, double, std::string, Decimal, DateTime, TimeSpan, Guid>(value))
        paths.insert(value.Path());
  }
  return paths;
}
}  // namespace

TEST_F(WholeGameTest, WhatAllHeroesShareIsHeardAndRechargedAfterAnotherCopyWasTaken) {
  BootToWorld();
  Step(10);
  SharedStorage& shared = SharedSave();
  const auto before = Heard(shared);
  const ObservableTreeSerializer serializer;
  ASSERT_TRUE(
      ObservableTreeSerializer().FromJsonOverride(serializer.ToJson(shared, SkipStorageAll), shared, SkipStorageAll));
  const auto after = Heard(shared);
  for (auto& path : before)
    EXPECT_TRUE(after.contains(path)) << path << ": listen to the section that holds the record";

  const auto hammer = Load<EternalRepairHammerData>("Item-EternalHammer");
  ChargeableTool& charges = hammer->ChargeableTool();
  charges.Charges = 0;
  const float charge = charges.AccumulatedCharge;
  Step(3);
  EXPECT_GT(charges.AccumulatedCharge.Value(), charge);
}
