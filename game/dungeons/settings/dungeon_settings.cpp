/*
 * Lists the data of a dungeon and checks that its parts fit together. Links run both ways: the
 * dungeon holds its floors and they hold their stages, while each stage names its floor and each
 * floor its dungeon. Validate walks down from the dungeon and compares every link with the one
 * that leads back.
 */
#include "game/dungeons/settings/dungeon_settings.hpp"

#include <fmt/format.h>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/endless/dungeon_endless_settings.hpp"
#include "game/dungeons/logic/stage_key.hpp"
#include "game/dungeons/meta/dungeon_rewards_table.hpp"
#include "game/dungeons/modifiers/dungeon_floor_modifier_pool.hpp"
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/world/air/fog_volume.hpp"

REGISTER_TYPE(DungeonSettings);

void DungeonSettings::Describe(Fields& f) {
  f("guid", Guid, Fill::Required);
  f("title", Title);
  f("levels", Levels, Fill::Required);
  f("rewards", Rewards, Fill::Required);
  f("objectives", Objectives, Fill::Required);
  f("modifiers", Modifiers, Fill::Required);
  f("endless", Endless, Fill::Required);
  f("fog", Fog);
  f("trapMinimumDamage", TrapMinimumDamage);
  f("key", Key);
  f("questLine", QuestLine);
  f("doorMarker", DoorMarker);
}

void DungeonSettings::Validate(Checker& check) const {
  check.Expect(Title.IsSet(), "has no title");
  if (Endless)
    check.Expect(Endless->Dungeon == Ref<const DungeonSettings>(this), "has an endless floor of another dungeon");
  for (const auto& level : Levels) {
    // Stages find the dungeon's fog through their floor, so a floor that names another dungeon
    // would bring in the fog of that one.
    check.Expect(level->Dungeon == Ref<const DungeonSettings>(this),
                 fmt::format("has the floor {}, which names another dungeon", level->AssetName()));
    check.Expect(level->Stages.size() == StageKey::StagesPerFloor,
                 fmt::format("has the floor {} with {} stages: stars and plans count {}", level->AssetName(),
                             level->Stages.size(), StageKey::StagesPerFloor));
    int before = 0;
    for (const auto& stage : level->Stages) {
      // A stage asks the floor it names for enemy levels and equipment, so a wrong name would give
      // it the strength of another floor.
      check.Expect(stage->Level == level,
                   fmt::format("has the stage {} on a floor that it doesn't name", stage->AssetName()));
      // Numbers must rise strictly from 1 or more: 1, 2, 2 fails at the third stage. `before`
      // takes the new number even after a failure, so each stage is compared with its direct
      // neighbour.
      check.Expect(stage->Stage > std::exchange(before, stage->Stage),
                   fmt::format("has the stage {} out of its order", stage->AssetName()));
    }
  }
}
