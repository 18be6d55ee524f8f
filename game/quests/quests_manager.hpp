// Changes the states of quests, and lists all quests that the log can show.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/quests/quest_feedback.hpp"
#include "game/save/schema/quests/quests.hpp"

class IQuestData;
class QuestData;

class QuestsManager : public Entity {
 public:
  // Begins or ends a quest or a step. A quest never returns to an earlier state. Updating a step also begins its quest.
  // Returns whether `quest` itself has changed.
  bool UpdateQuest(Quest& quest, Quest::States newState);
  void RemindQuest(Quest& quest);  // shows the news of an active quest once more
  Event<Quest&> QuestUpdated;

  ::Quests& Quests() const;  // of the hero who is played

  // Returns the presenters of all quests. It is a copy, since updating a quest may rebuild the list while the caller
  // iterates over it.
  std::vector<Ptr<QuestData>> QuestsData();
  // Quests and steps by their keys in the save, and by their paths. If several have the same key, the key finds the
  // first.
  const Table<std::string, Ptr<IQuestData>>& QuestsPerStoreCache();
  void ClearCache();  // rebuilds both: call it when the hero or the set of quests has changed
  Event<> CacheCleared;

 private:
  void CollectAllQuests();

  std::vector<Ptr<QuestData>> _questsData;
  Table<std::string, Ptr<IQuestData>> _questsPerStoreCache;  // both are filled when they are first needed
  QuestFeedback _feedback{this};
};

// Adds quests to QuestsManager::QuestsData(), which has them in the order of Place:
//
//   const QuestSource orders{QuestSource::MerchantOrders, &MerchantOrderQuestData::Collect};
class QuestSource {
 public:
  enum Place { Story, DungeonDoors, MerchantOrders, DungeonDaily, AscensionGuides };
  using Collect = std::vector<Ptr<QuestData>> (*)();  // returns the quests of the hero who is played

  QuestSource(Place place, Collect collect);
};
