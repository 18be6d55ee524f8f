// The hero's level, attributes and skills.
#pragma once
#include "game/save/schema/hero/experience_level.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/save/schema/hero/stats.hpp"

// The SummonedSkeletonType, as a number, that the player has chosen for each summon slot. The keys are "0" to "4".
using SummonedSkeletonSlots = AutoExpandItemsContainer<ObservableProperty<int>>;

struct PlayerRecord : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> TotalSpawnCount{this, "TotalSpawnCount"}, TotalDeathsCount{this, "TotalDeathsCount"};
  ObservableProperty<bool> ReplacesDamagedSave{this, "ReplacesDamagedSave"};  // replaces a hero whose save was damaged
  ExperienceLevel Level{this, "Level", ExperienceLevel::HeroCurve};
  ::Stats Stats{this, "Stats"};
  ::Masteries Masteries{this, "Masteries"};
  ::SummonedSkeletonSlots SummonedSkeletonSlots{this, "SummonedSkeletonSlots"};
};
