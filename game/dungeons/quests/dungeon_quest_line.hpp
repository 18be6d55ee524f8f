// The quests of a dungeon in the open world. A person talks about its door, gives the key to a hero whom he trusts, and
// pays the reward of the dungeon's daily quest.
#pragma once
#include <span>
#include <string_view>

#include "engine/core/ref.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/quests/quests.hpp"

struct DungeonQuestLine {
  DungeonQuestLineId Id;
  std::string_view Name;                                         // part of most keys of its texts
  std::string_view NpcTalkPrefix;                                // of the keys of the lines that the person says
  int AskLines;                                                  // how many lines he says about the door
  std::string_view DoorButtonKey;                                // of a text like "About the locked door"
  std::string_view NpcIndicator, TrustIndicator, DoorIndicator;  // pins on the map
  DungeonDoorQuest Quests::*Door;
  bool (*IsTrusted)(const Quests&);
  bool (*NpcMet)(const Quests&);  // until then the person doesn't talk about the dungeon
  int KeyLines = 2, DailyLines = 2;

  static std::span<const DungeonQuestLine> All();
  static const DungeonQuestLine* Of(DungeonQuestLineId id);  // nullptr if there is none
  static const DungeonQuestLine* Of(Ref<const DungeonSettings> dungeon);
  Ref<DungeonSettings> Dungeon() const;
};
