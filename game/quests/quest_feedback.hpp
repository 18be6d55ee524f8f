// Notifies the player of changes to his quests by a sound, and a popup for each quest. Waits until popups can be shown.
#pragma once
#include <vector>

#include "engine/core/task.hpp"
#include "game/save/schema/quests/quest.hpp"

class QuestFeedback : public Entity {
 public:
  using Entity::Entity;

  // Quests that change during the wait are shown with this one. `before` is the old state of the quest, or for a step
  // that of its whole quest.
  Task<> Show(Ref<Quest> quest, Quest::States before);
  bool IsShowing(const Quest& quest) const;  // true even while the quest waits to be shown

 private:
  void DropDoubles();

  std::vector<Ref<Quest>> _questsToPopUp;
};
