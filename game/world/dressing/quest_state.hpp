// Scenery that is shown only if a quest is in certain states. It checks once, when the quest's script calls Initialize.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/save/schema/quests/quest.hpp"

class QuestState : public Component {
 public:
  void Initialize(const Quest& quest);
  void Describe(Fields& f) override { f("showIf", _showIf); }

 private:
  std::vector<Quest::States> _showIf;
};
