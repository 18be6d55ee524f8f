// Progress that all heroes share, so that one-time events don't happen again for the next hero.
#pragma once
#include "game/save/schema/world/object_states.hpp"

struct SharedProgress : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  // Which one-time drop lists of a chest have dropped, keyed by the chest's Guid.
  ObjectStates<> ChestGuaranteeDropped{this, "ChestGuaranteeDropped"}, ChestOneOfDropped{this, "ChestOneOfDropped"},
      ChestEachOfDropped{this, "ChestEachOfDropped"};

  // How many extra items have dropped, to help a beginner.
  ObjectStates<int> RepairHammersDropped{this, "RepairHammersDropped"};  // keyed by names like "hammer-durability-High"
  ObservableProperty<int> CraftingSchemaDropped{this, "CraftingSchemaDropped"};

  ObservableProperty<int> DungeonTrustedDate{this, "DungeonTrustedDate"};  // like 20240305; 0 if there is none

  ObservableProperty<bool> ExhaustionHintShown{this, "ExhaustionHintShown"};
  ObservableProperty<bool> SummonSkeletonRecallHintShown{this, "SummonSkeletonRecallHintShown"};
  ObservableProperty<bool> SummonZombieRecallHintShown{this, "SummonZombieRecallHintShown"};
  ObservableProperty<bool> DismantleHintShown{this, "DismantleHintShown"};

  ObservableProperty<int> ReportedArenaScore{this, "ReportedArenaScore"};  // to the statistics service
  ObservableProperty<int> BestArenaScore{this, "BestArenaScore"};

  ObjectStates<int> MapZoomHintsShown{this, "MapZoomHintsShown"};  // how often, keyed by the id of the hint
  ObservableProperty<int> GraphicsScrollHintShown{this, "GraphicsScrollHintShown"};

  ObjectStates<> DonateChestFirstPurchaseDone{this, "DonateChestFirstPurchaseDone"};  // keyed by the name of the chest
};
