// Progress that all heroes share, so that nothing comes a second time with the next hero.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct SharedProgress : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  // Lists of a chest that drop once, by the chest's Guid.
  ObjectStates<> ChestGuaranteeDropped{this, "ChestGuaranteeDropped"}, ChestOneOfDropped{this, "ChestOneOfDropped"},
      ChestEachOfDropped{this, "ChestEachOfDropped"};

  // Drops that were forced, to help a beginner.
  ObjectStates<int> RepairHammersDropped{this, "RepairHammersDropped"};  // by "hammer-durability-High" or the like
  ObservableProperty<int> CraftingSchemaDropped{this, "CraftingSchemaDropped"};

  ObservableProperty<int> DungeonTrustedDate{this, "DungeonTrustedDate"};  // 20240305; 0 for none

  ObservableProperty<bool> ExhaustionHintShown{this, "ExhaustionHintShown"};
  ObservableProperty<bool> SummonSkeletonRecallHintShown{this, "SummonSkeletonRecallHintShown"};
  ObservableProperty<bool> SummonZombieRecallHintShown{this, "SummonZombieRecallHintShown"};
  ObservableProperty<bool> DismantleHintShown{this, "DismantleHintShown"};

  ObservableProperty<int> ReportedArenaScore{this, "ReportedArenaScore"};  // to the statistics service
  ObservableProperty<int> BestArenaScore{this, "BestArenaScore"};

  ObjectStates<int> MapZoomHintsShown{this, "MapZoomHintsShown"};  // how often, by the id of the hint
  ObservableProperty<int> GraphicsScrollHintShown{this, "GraphicsScrollHintShown"};

  ObjectStates<> DonateChestFirstPurchaseDone{this, "DonateChestFirstPurchaseDone"};  // by the name of the chest
};
