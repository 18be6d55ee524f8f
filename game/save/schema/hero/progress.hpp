// Everything that a hero has done in the world.
#pragma once
#include "game/core/from_older_saves.hpp"
#include "game/save/schema/dungeons/dungeon_metas.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "game/save/schema/dungeons/pending_dungeon_weeks.hpp"
#include "game/save/schema/economy/drops.hpp"
#include "game/save/schema/economy/merchant_orders.hpp"
#include "game/save/schema/economy/merchant_states.hpp"
#include "game/save/schema/economy/randomizer_constraint.hpp"
#include "game/save/schema/hero/player_record.hpp"
#include "game/save/schema/items/waiting_piece.hpp"
#include "game/save/schema/map/achievements.hpp"
#include "game/save/schema/map/map.hpp"
#include "game/save/schema/quests/dungeon_quests.hpp"
#include "game/save/schema/quests/npc_talks.hpp"
#include "game/save/schema/quests/quests.hpp"
#include "game/save/schema/random/rng_seeds.hpp"
#include "game/save/schema/world/object_states.hpp"
#include "game/save/schema/world/return_points.hpp"

// One hero's progress, as a branch of the save tree. The quoted names are the keys of the members
// in that tree, so changing one cuts existing saves off from their data. Many members share the
// name of their type. The type is then written with a leading ::, because the member hides it
// inside the struct.
struct Progress : PropertiesContainer, IFromOlderSaves {
  using PropertiesContainer::PropertiesContainer;
  // The type is PlayerRecord, not the struct Player of player.hpp, which has no fields of its own.
  PlayerRecord Player{this, "Player"};

  ::LastDungeonEntrance LastDungeonEntrance{this, "LastDungeonEntrance", SkipStorageAll};
  // Unlike LastDungeonEntrance, this isn't marked SkipStorageAll, so it is stored with the hero.
  DungeonReturnPointCache DungeonReturn{this, "DungeonReturn"};
  ::ActiveFountain ActiveFountain{this, "ActiveFountain"};
  ::MiniTeleport MiniTeleport{this, "MiniTeleport"};

  ::MerchantStates MerchantStates{this, "MerchantStates"};
  ::MerchantStates PersistentMerchantStates{this, "PersistentMerchantStates"};

  ::Quests Quests{this, "Quests"};

 private:
  ::MerchantOrdersQuests _merchantOrdersQuests{this, "MerchantOrdersQuests"};

 public:
  ::MerchantOrdersQuests& MerchantOrdersQuests() {  // removes those of earlier days first
    // Runs on each access, which is why the member is private. The first call after midnight may
    // remove a quest that a caller got earlier, so fetch quests again instead of keeping
    // references.
    _merchantOrdersQuests.CleanUpExpired();
    return _merchantOrdersQuests;
  }
  ::DungeonDailyQuests DungeonDailyQuests{this, "DungeonDailyQuests"};
  ::NpcTalks NpcTalks{this, "NpcTalks"};

  ::DailyObjectStates DailyObjectStates{this, "DailyObjectStates"};
  ::ObjectStates<> ObjectStates{this, "ObjectStates"};
  ::ObjectStates<> RuntimeObjectStates{this, "RuntimeObjectStates", SkipStorageAll};
  ::TimerObjectStates TimerObjectStates{this, "TimerObjectStates"};

  ::Achievements Achievements{this, "Achievements"};
  ::Map Map{this, "Map"};

  ::Dungeons Dungeons{this, "Dungeons"};
  // Uses the same dungeon keys as Dungeons.
  DungeonMetas DungeonMeta{this, "DungeonMeta"};
  ::PendingDungeonWeeks PendingDungeonWeeks{this, "PendingDungeonWeeks"};
  DungeonEndlessCache DungeonEndless{this, "DungeonEndless"};
  ::DungeonEndlessRecords DungeonEndlessRecords{this, "DungeonEndlessRecords"};

  ::MerchantSellStates MerchantSellStates{this, "MerchantSellStates"};
  // The orders themselves. Quests of accepted ones are in MerchantOrdersQuests(), whose cleanup
  // doesn't touch these.
  MerchantOrderStates MerchantOrdersStates{this, "MerchantOrdersStates"};

  ::RandomizerConstraintCollection RandomizerConstraintCollection{this, "RandomizerConstraintCollection"};
  PlaceLadderInteractableCacheCollection PlaceLaddersCache{this, "PlaceLaddersCache"};
  ::DropSystemCache DropSystemCache{this, "DropSystemCache"};
  ::RngSeeds RngSeeds{this, "RngSeeds"};
  ::DropSets DropSets{this, "DropSets"};
  WaitingPieces WaitingLoot{this, "WaitingLoot"};  // except the contents of dungeon chests

  ::ObjectStates<> EverReceivedItems{this, "EverReceivedItems"};  // keyed by the Guid of an item definition
  ::ObjectStates<> CraftedItems{this, "CraftedItems"};            // keyed by the Guid of an item definition
  ::FloatStates FloatStates{this, "FloatStates"};
  ::FloatStates RuntimeFloatStates{this, "RuntimeFloatStates", SkipStorageAll};

  // Fills DungeonMeta only where it has no cycle or no chest day yet, so newer results aren't
  // overwritten. An old node that holds a JSON object is cleared even if its data was skipped, so
  // a second run finds nothing to move.
  void Upgrade() override;
};
