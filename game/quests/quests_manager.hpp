// The only writer of the states of quests, and the list of all that the log shows.
#pragma once
#include "engine/core/event.hpp"
#include "engine/core/table.hpp"
#include "game/quests/quest_feedback.hpp"
#include "game/save/schema/quests/quests.hpp"

class IQuestData;
class QuestData;

class QuestsManager : public Entity {
 public:
  // A quest begins or ends, and never goes back. A step that is touched begins its quest. Whether this one changed.
  bool UpdateQuest(Quest& quest, Quest::States newState);
  void RemindQuest(Quest& quest);  // of an active one, with its news
  Event<Quest&> QuestUpdated;

  ::Quests& Quests() const;  // of the hero who is played

  // As the log shows them. A copy: an update of a quest may make the list anew while somebody walks it.
  std::vector<Ptr<QuestData>> QuestsData();
  // Quests and steps by their keys in the save, and by their paths. Of two with one key the first has it.
  const Table<std::string, Ptr<IQuestData>>& QuestsPerStoreCache();
  void ClearCache();  // makes them anew, for another hero or for quests that have come or gone since
  Event<> CacheCleared;

 private:
  void CollectAllQuests();

  std::vector<Ptr<QuestData>> _questsData;
  Table<std::string, Ptr<IQuestData>> _questsPerStoreCache;  // both are filled when they are first asked for
  QuestFeedback _feedback{this};
};

// Gives the log quests, group after group:
//
//   const QuestSource orders{QuestSource::MerchantOrders, &MerchantOrderQuestData::Collect};
class QuestSource {
 public:
  enum Place { Story, DungeonDoors, MerchantOrders, DungeonDaily, AscensionGuides };
  using Collect = std::vector<Ptr<QuestData>> (*)();  // from the save of the hero who is played

  QuestSource(Place place, Collect collect);
};
