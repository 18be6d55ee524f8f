/*
 * Holds the fixed table of dungeon quest lines and finds entries by id or by dungeon; Dungeon goes
 * the other way, from a line to its dungeon. The table is static, so pointers and references to
 * its entries stay valid while the program runs. The conditions are functions of Quests, so they
 * are judged when asked, not when the table is built.
 */
#include "game/dungeons/quests/dungeon_quest_line.hpp"

#include "game/services/facade.hpp"

// Name becomes part of text keys, so changing it means changing those too. The NpcMet conditions
// differ in strictness: Village needs a completed step, DeadForest is always met, and Echoes only
// needs its step to have left the None state.
static const DungeonQuestLine Lines[]{
    {.Id = DungeonQuestLineId::Village,
     .Name = "Village",
     .NpcTalkPrefix = "Demophon",
     .AskLines = 3,
     .DoorButtonKey = "Unknown Gate Button",
     .NpcIndicator = "quest-Demophon-VillageElder",
     .TrustIndicator = "quest-lighthouse",
     .DoorIndicator = "quest-dungeon-door-village",
     .Door = &Quests::DungeonDoorVillage,
     .IsTrusted = [](const Quests& q) { return q.RestoreTheLighthouse.RebuildTheBeacon.IsCompletedSuccessfully(); },
     .NpcMet = [](const Quests& q) { return q.MainQuest.SeekTheVillageElder.IsCompletedSuccessfully(); }},
    {.Id = DungeonQuestLineId::DeadForest,
     .Name = "DeadForest",
     .NpcTalkPrefix = "Evander",
     .AskLines = 2,
     .DoorButtonKey = "Unknown Door Button",
     .NpcIndicator = "quest-Npc-Evander",
     .TrustIndicator = "",
     .DoorIndicator = "quest-dungeon-door-deadforest",
     .Door = &Quests::DungeonDoorDeadForest,
     .IsTrusted = [](const Quests& q) { return q.MainQuest.TalkToTheOracle.IsCompletedSuccessfully(); },
     .NpcMet = [](const Quests&) { return true; }},
    {.Id = DungeonQuestLineId::Echoes,
     .Name = "Echoes",
     .NpcTalkPrefix = "Arkas",
     .AskLines = 2,
     .DoorButtonKey = "Unknown Door Button",
     .NpcIndicator = "quest-Npc-Arkas",
     .TrustIndicator = "",
     .DoorIndicator = "quest-dungeon-door-echoes",
     .Door = &Quests::DungeonDoorEchoes,
     .IsTrusted = [](const Quests& q) { return q.TheMissingSquad.IsCompletedSuccessfully(); },
     .NpcMet = [](const Quests& q) { return q.TheMissingSquad.FootstepsOfTheScouts.State != Quest::States::None; }}};

std::span<const DungeonQuestLine> DungeonQuestLine::All() { return Lines; }

// Returns a pointer into the table, or null for an id that has no entry.
const DungeonQuestLine* DungeonQuestLine::Of(DungeonQuestLineId id) {
  const auto found = std::ranges::find(Lines, id, &DungeonQuestLine::Id);
  return found == std::end(Lines) ? nullptr : found;
}

// Accepts null, so callers can pass a dungeon without checking it first.
const DungeonQuestLine* DungeonQuestLine::Of(Ref<const DungeonSettings> dungeon) {
  return dungeon ? Of(dungeon->QuestLine) : nullptr;
}

Ref<DungeonSettings> DungeonQuestLine::Dungeon() const {
  // The first dungeon with this id wins; null means that none of the dungeons listed now uses the
  // line.
  for (const auto& dungeon : Facade::Dungeons)
    if (dungeon && dungeon->QuestLine == Id) return dungeon;
  return nullptr;
}
