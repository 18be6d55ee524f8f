#include "game/quests/quests_manager.hpp"

#include "game/app/facade.hpp"
#include "game/save/schema/storage.hpp"

Quests& QuestsManager::Quests() const { return Facade::Storage->CurrentCharacterStorage().Progress.Quests; }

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
