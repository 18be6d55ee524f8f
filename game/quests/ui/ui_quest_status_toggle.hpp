// One filter of the quest log.
#pragma once
#include "engine/scene/component.hpp"
#include "game/quests/quest_data.hpp"

class UiToggle;

// Pairs a toggle on the same object with a quest status, which is `Active` unless the data names
// another one.
class UIQuestStatusToggle : public Component {
 public:
  UiToggle& Toggle() const { return *_toggle; }
  QuestStatus Status() const { return _status; }
  void Describe(Fields& f) override;

 private:
  Ref<UiToggle> _toggle;
  QuestStatus _status = QuestStatus::Active;
};
