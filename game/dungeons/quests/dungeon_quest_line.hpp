// Each dungeon of the open world has somebody near its door who tells of it, gives its key to those whom he trusts, and
// has work in it every day.
#pragma once
#include <span>
#include <string_view>

#include "engine/core/ref.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/quests/quests.hpp"

struct DungeonQuestLine {
  DungeonQuestLineId Id;
  std::string_view Name;           // part of all keys of its texts
  std::string_view NpcTalkPrefix;  // of the lines that the person says
  int AskLines;                    // about the door
  std::string_view DoorButtonKey;  // how the hero asks about it
  std::string_view NpcIndicator, TrustIndicator, DoorIndicator;  // pins on the map
  DungeonDoorQuest Quests::*Door;
  bool (*IsTrusted)(const Quests&);
  bool (*NpcMet)(const Quests&);  // until then the person offers nothing
  int KeyLines = 2, DailyLines = 2;

  static std::span<const DungeonQuestLine> All();
  static const DungeonQuestLine* Of(DungeonQuestLineId id);  // nullptr if there is none
  static const DungeonQuestLine* Of(Ref<const DungeonSettings> dungeon);
  Ref<DungeonSettings> Dungeon() const;
};
