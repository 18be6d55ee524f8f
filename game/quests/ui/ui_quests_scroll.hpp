// The list of the quest log: orders, daily quests and those of the world, each group under its title.
#pragma once
#include "engine/scene/component.hpp"
#include "game/quests/quest_data.hpp"

class UIQuestPresenter;

class UIQuestsScroll : public Component {
 public:
  Event<Ref<UIQuestPresenter>> SelectedChanged;  // at every SetSelected, even with null

  // Lists the quests whose status matches the filter. Selects `initialSelection`, or the first if that isn't listed.
  void Initialize(QuestStatus questStatus, Ptr<QuestData> initialSelection = nullptr);
  void UpdateUI(Ptr<QuestData> initialSelection = nullptr);

  Ref<UIQuestPresenter> Selected() const { return _selected; }
  void SetSelected(Ref<UIQuestPresenter> row);

  static Ptr<QuestData> QuestOf(const Ptr<IQuestData>& questOrStep);  // the quest itself, or the one that has the step

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  void AddGroup(QuestData::Group group, Ref<SceneObject> title, std::vector<Ref<UIQuestPresenter>>& rows);

  Ref<UIQuestPresenter> _rowTemplate;
  Ref<SceneObject> _worldTitle, _dailyTitle, _dungeonTitle;  // cloned for each group
  Ref<Transform> _content;
  Ref<SceneObject> _emptyOverlay;

  Ref<UIQuestPresenter> _selected;
  QuestStatus _questStatus = QuestStatus::None;
};
