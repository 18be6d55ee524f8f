// The quests of the dungeons as the log shows them.
#pragma once
#include "game/dungeons/quests/dungeon_quest_line.hpp"
#include "game/quests/quest_data.hpp"

// The quest for the key of a dungeon's locked door.
class DungeonDoorQuestData : public QuestData {
 public:
  // Keeps a reference to the line, so the line must outlive the quest data. Collect passes entries
  // of the static table, which do.
  explicit DungeonDoorQuestData(const DungeonQuestLine& line) : _line(line) {}
  static std::vector<Ptr<QuestData>> Collect();

  DungeonDoorQuest& Door() const;
  LocString Title() const override;

 protected:
  ::Quest& Store() const override { return Door(); }
  std::vector<Ptr<SubQuestData>> InternalSubQuests() override;

 private:
  const DungeonQuestLine& _line;
};

// The daily quest of a single dungeon. It works on the record passed in, so the log shows that
// record's own state.
class DungeonDailyQuestData : public QuestData {
 public:
  DungeonDailyQuestData(const DungeonQuestLine& line, Ref<DungeonSettings> dungeon, DungeonDailyQuest& quest)
      : Dungeon(dungeon), _line(line), _quest(&quest) {}
  static std::vector<Ptr<QuestData>> Collect();

  const Ref<DungeonSettings> Dungeon;
  LocString Title() const override;
  // The title of the first step, which names the target; Title names only the quest line.
  LocString ClearTitle() const;
  Group ListedUnder() const override { return Group::DungeonDaily; }
  Task<std::vector<Reward>> LoadRewardsAsync() override;

 protected:
  ::Quest& Store() const override { return *_quest; }
  std::vector<Ptr<SubQuestData>> InternalSubQuests() override;

 private:
  const DungeonQuestLine& _line;
  // The same record that Store returns, so the steps and the quest's state come from one place.
  const Ptr<DungeonDailyQuest> _quest;
};
