// Tells the player what has become of his quests: a sound, and a popup for each. It waits until he can see them.
#pragma once
#include <vector>

#include "engine/core/task.hpp"
#include "game/save/schema/quests/quest.hpp"

class QuestFeedback : public Entity {
 public:
  using Entity::Entity;

  // Whatever changes during the wait is shown with it. `before`: the state of the quest, or of the one that has the
  // step.
  Task<> Show(Ref<Quest> quest, Quest::States before);
  bool IsShowing(const Quest& quest) const;  // or it waits to be shown

 private:
  void DropDoubles();

  std::vector<Ref<Quest>> _questsToPopUp;
};
