// One row of the quest log. It counts as an alert until the player has looked at its quest.
#pragma once
#include <vector>

#include "game/quests/quest_data.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class UiButton;

class UIQuestPresenter : public Component, public IAlertSource {
 public:
  Event<UIQuestPresenter&> Clicked;

  void Present(Ptr<QuestData> questData);
  const Ptr<QuestData>& Quest() const { return _quest; }
  bool IsSelected() const { return _isSelected; }
  void SetIsSelected(bool selected);
  void SetIsDailyQuest(bool daily);
  int Count() const override { return _quest && !_quest->Quest().Seen; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void MarkSeen();

  Ref<UiButton> _button;
  Ref<SceneObject> _selection;
  Ref<UILocalizedLabel> _title, _status;
  std::vector<Ref<SceneObject>> _dailyOverlays;

  Ptr<QuestData> _quest;
  bool _isSelected = false;
};
