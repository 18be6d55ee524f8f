#include "game/quests/ui/ui_quest_details.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/stable_sort.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(UISubQuestPresenter);
REGISTER_TYPE(UIQuestDetails);

using StateChange = ObservablePropertyChangedEventArgs<Quest::States>;

void UISubQuestPresenter::Describe(Fields& f) {
  f("active", _active, Fill::Required);
  f("completed", _completed, Fill::Required);
  f("failed", _failed, Fill::Required);
  f("label", _label, Fill::Required);
  f("showOnMap", _showOnMap, Fill::Required);
}

void UISubQuestPresenter::Present(Ptr<SubQuestData> step) {
  _subQuestData = step;
  _label->Subscribe(step->Title());
  _active->SetActive(step->Status() == QuestStatus::Active);
  _completed->SetActive(step->Status() == QuestStatus::Completed);
  _failed->SetActive(step->Status() == QuestStatus::Failed);
  _showOnMap->Clicked.Set(this, [this] { _subQuestData->LocateOnMap(); });
  step->Quest().State.ValueChanged.Set(this, [this](const StateChange&) { ShowMapButton(); });
  ShowMapButton();
}

void UISubQuestPresenter::ShowMapButton() { _showOnMap->Object().SetActive(_subQuestData->CanLocateOnMap()); }

void UIQuestDetails::Describe(Fields& f) {
  f("panel", _panel, Fill::Required);
  f("empty", _empty, Fill::Required);
  f("questTitle", _questTitle, Fill::Required);
  f("stepTemplate", _stepTemplate, Fill::Required);
  f("descriptionTemplate", _descriptionTemplate, Fill::Required);
  f("content", _content, Fill::Required);
}

void UIQuestDetails::Present(Ptr<QuestData> quest) {
  _quest = quest;
  _following.clear();
  _panel->SetActive(bool(quest));
  _empty->SetActive(!quest);
  if (!quest) return;

  _questTitle->Subscribe(quest->Title());
  TransformExtensions::DestroyAllChild(*_content);
  std::vector<Ptr<SubQuestData>> steps = quest->SubQuests();
  if (!quest->KeepsStepOrder())
    StableSortBy(steps, [](auto& step) { return step->Status() == QuestStatus::Completed; });
  for (auto& step : steps) {
    _following.push_back(step->Quest().State.ValueChanged.Subscribe(
        this, [this](const StateChange&) { Scheduler::Schedule(this, &UIQuestDetails::Rebuild); }));
    if (step->Status() == QuestStatus::None) continue;
    Clone(*_stepTemplate, Place::Under(*_content)).Present(step);
    if (step->Description.IsSet()) Clone(*_descriptionTemplate, Place::Under(*_content)).Subscribe(step->Description);
  }
}
