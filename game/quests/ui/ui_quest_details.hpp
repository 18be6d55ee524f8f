// The steps and rewards of the quest that is selected in the log.
#pragma once
#include "game/quests/quest_data.hpp"

class UILocalizedLabel;
class UIQuestRewards;
class UiButton;
class Window_ShopOrders_OrderPresenter;

class UISubQuestPresenter : public Component {
 public:
  void Present(Ptr<SubQuestData> step);
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowMapButton();

  Ref<SceneObject> _active, _completed, _failed, _inDevelopmentIndicator;
  Ref<UILocalizedLabel> _label;
  Ref<UiButton> _showOnMap;
  Ptr<SubQuestData> _subQuestData;
};

class UIQuestDetails : public Component {
 public:
  Task<> Present(Ptr<QuestData> quest);  // null shows the placeholder. Later changes of the quest are shown, too
  void Describe(Fields& f) override;

 private:
  void Follow(QuestData& quest);
  void ShowSteps(QuestData& quest);
  void Rebuild();
  Task<> ShowOrder(Ptr<QuestData> quest);  // if the quest comes from an order
  Task<> ShowRewards(Ptr<QuestData> quest);

  Ref<SceneObject> _panel, _empty;
  Ref<UILocalizedLabel> _questTitle, _descriptionTemplate;
  Ref<UISubQuestPresenter> _stepTemplate;
  Ref<Window_ShopOrders_OrderPresenter> _orderTemplate;
  Ref<UIQuestRewards> _rewardsTemplate;
  Ref<Transform> _content;

  Ptr<QuestData> _quest;
  int _presentVersion = 0;  // what was loading is shown only if Present wasn't called again
  std::vector<Subscription> _following;
};
