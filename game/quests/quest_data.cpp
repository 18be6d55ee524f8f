#include "game/quests/quest_data.hpp"

QuestStatus IQuestData::Status() const {
  switch (Quest().State.Value()) {
    case Quest::States::None: return QuestStatus::None;
    case Quest::States::Active: return QuestStatus::Active;
    case Quest::States::Completed: return QuestStatus::Completed;
    case Quest::States::Failed: return QuestStatus::Failed;
  }
  throw std::logic_error("not implemented");
}

const std::vector<Ptr<SubQuestData>>& QuestData::SubQuests() {
  if (!_subQuests) _subQuests = InternalSubQuests();
  return *_subQuests;
}
