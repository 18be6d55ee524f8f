#include "game/quests/quests_manager.hpp"

#include "game/quests/quest_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

Quests& QuestsManager::Quests() const { return Facade::Storage->CurrentCharacterStorage().Progress.Quests; }

void QuestsManager::Add(Ptr<QuestData> quest) {
  _questsData.push_back(std::move(quest));
  _questsPerStore.Clear();
}

void QuestsManager::ClearCache() {
  _questsData.clear();
  _questsPerStore.Clear();
}

const Table<std::string, Ptr<IQuestData>>& QuestsManager::QuestsPerStoreCache() {
  if (!_questsPerStore.IsEmpty()) return _questsPerStore;
  auto note = [this](Ptr<IQuestData> data) {
    for (const std::string& name : {std::string(data->Quest().Key()), data->Quest().Path()})
      if (!_questsPerStore.Find(name)) _questsPerStore[name] = data;
  };
  for (auto& quest : _questsData) {
    note(quest);
    for (auto& step : quest->SubQuests()) note(step);
  }
  return _questsPerStore;
}

bool QuestsManager::UpdateQuest(Quest& quest, Quest::States newState) {
  using enum Quest::States;
  const bool isAccepted = quest.State != newState && newState != None && !quest.IsEnded();
  if (isAccepted) {
    quest.State = newState;
    quest.Seen = false;
  }
  if (auto* parent = As<SubQuest>(&quest) ? As<Quest>(quest.Parent()) : nullptr) {
    if (parent->State == None) UpdateQuest(*parent, Active);
    if (isAccepted) parent->Seen = false;
  }
  if (isAccepted) QuestUpdated.RaiseLogged(quest);
  return isAccepted;
}
