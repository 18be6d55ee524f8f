// The only writer of the states of quests.
#pragma once
#include "engine/core/event.hpp"
#include "game/save/schema/quests/quests.hpp"

class QuestData;

class QuestsManager : public Entity {
 public:
  // A quest begins or ends, and never goes back. A step that is touched begins its quest. Whether this one changed.
  bool UpdateQuest(Quest& quest, Quest::States newState);
  Event<Quest&> QuestUpdated;

  ::Quests& Quests() const;                                                      // of the hero who is played
  const std::vector<Ptr<QuestData>>& QuestsData() const { return _questsData; }  // as the quest log shows them
  void Add(Ptr<QuestData> quest) { _questsData.push_back(std::move(quest)); }
  void ClearCache() { _questsData.clear(); }  // they belong to one hero

 private:
  std::vector<Ptr<QuestData>> _questsData;
};
