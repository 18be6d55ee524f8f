// The hero's own record.
#pragma once
#include "game/save/schema/hero/experience_level.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/save/schema/hero/stats.hpp"

// What was raised last in each summon slot ("0" to "4"): the number of a SummonedSkeletonType.
using SummonedSkeletonSlots = AutoExpandItemsContainer<ObservableProperty<int>>;

struct PlayerRecord : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> TotalSpawnCount{this, "TotalSpawnCount"}, TotalDeathsCount{this, "TotalDeathsCount"};
  ObservableProperty<bool> ReplacesDamagedSave{this, "ReplacesDamagedSave"};  // in whose place he has begun
  ExperienceLevel Level{this, "Level", ExperienceLevel::HeroCurve};
  ::Stats Stats{this, "Stats"};
  ::Masteries Masteries{this, "Masteries"};
  ::SummonedSkeletonSlots SummonedSkeletonSlots{this, "SummonedSkeletonSlots"};
};
