// The steps of the quest that is selected in the log.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/quests/quest_data.hpp"

class UILocalizedLabel;
class UiButton;

class UISubQuestPresenter : public Component {
 public:
  void Present(Ptr<SubQuestData> step);
  void Describe(Fields& f) override;

 private:
  void ShowMapButton();

  Ref<SceneObject> _active, _completed, _failed;
  Ref<UILocalizedLabel> _label;
  Ref<UiButton> _showOnMap;
  Ptr<SubQuestData> _subQuestData;
};

class UIQuestDetails : public Component {
 public:
  void Present(Ptr<QuestData> quest);  // none: the placeholder. It follows the steps as they change
  void Describe(Fields& f) override;

 private:
  void Rebuild() { Present(_quest); }

  Ref<SceneObject> _panel, _empty;
  Ref<UILocalizedLabel> _questTitle, _descriptionTemplate;
  Ref<UISubQuestPresenter> _stepTemplate;
  Ref<Transform> _content;

  Ptr<QuestData> _quest;
  std::vector<Subscription> _following;
};
