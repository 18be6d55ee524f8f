// The only writer of the states of quests.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/save/schema/quests/quests.hpp"

class IQuestData;
class QuestData;

class QuestsManager : public Entity {
 public:
  // A quest begins or ends, and never goes back. A step that is touched begins its quest. Whether this one changed.
  bool UpdateQuest(Quest& quest, Quest::States newState);
  Event<Quest&> QuestUpdated;

  ::Quests& Quests() const;                                                      // of the hero who is played
  const std::vector<Ptr<QuestData>>& QuestsData() const { return _questsData; }  // as the quest log shows them
  void Add(Ptr<QuestData> quest);
  void ClearCache();  // they belong to one hero

  // Quests and steps by their keys in the save, and by their paths. Of two with one key the first has it.
  const Table<std::string, Ptr<IQuestData>>& QuestsPerStoreCache();

 private:
  std::vector<Ptr<QuestData>> _questsData;
  Table<std::string, Ptr<IQuestData>> _questsPerStore;  // filled when it is asked for
};
