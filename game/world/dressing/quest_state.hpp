// Scenery that is there only while a quest is in certain states. The quest's script tells it when to look.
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
