// A dungeon as a whole: what all its floors have in common.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"

class DungeonEndlessSettings;
class DungeonFloorModifierPool;
class DungeonLevelSettings;
class DungeonObjectivePool;
class DungeonRewardsTable;
class FogVolumeData;
class ItemData;

enum class DungeonQuestLineId : uint8_t { None, Village, DeadForest, Echoes };

class DungeonSettings : public Asset {
 public:
  ::Guid Guid;  // saves keep the hero's progress under its text, so it never changes
  LocString Title;
  std::vector<Ptr<DungeonLevelSettings>> Levels;
  Ptr<DungeonRewardsTable> Rewards;  // dungeons may share these three
  Ptr<DungeonObjectivePool> Objectives;
  Ptr<DungeonFloorModifierPool> Modifiers;
  Ptr<DungeonEndlessSettings> Endless;
  Ptr<FogVolumeData> Fog;  // of every stage without one of its own
  int TrapMinimumDamage = 40;
  Ptr<ItemData> Key;  // that the hero must carry to enter, if any
  DungeonQuestLineId QuestLine = DungeonQuestLineId::None;
  std::string DoorMarker;  // the map's indicator point at its door in the world

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
};
