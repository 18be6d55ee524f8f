// One row of the quest log. It counts as an alert until the player has looked at its quest.
#pragma once
#include "engine/math/color.hpp"
#include "engine/tween/tween.hpp"
#include "game/quests/quest_data.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class UiButton;
class UiGroup;
class UILocalizedLabel;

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
  struct StatusColors {
    Color Active, Completed, Failed;
    Color Of(const Ptr<QuestData>& quest) const;
    void Describe(Fields& f);
  };
  void MarkSeen();
  void AnimateSelection(bool atOnce = false);

  Ref<UiButton> _button;
  Ref<Transform> _content;  // shrinks a little while it isn't selected
  Ref<UiGroup> _selection;
  Ref<UILocalizedLabel> _title, _status;
  Color _defaultTitleColor, _selectedTitleColor;
  StatusColors _statusColors, _selectedStatusColors;
  std::vector<Ref<SceneObject>> _dailyOverlays;
  Ref<SceneObject> _inDevelopmentIndicator;

  Ptr<QuestData> _quest;
  bool _isSelected = false;
  Tween _selecting;
};
