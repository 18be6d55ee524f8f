#include "game/quests/ui/ui_quest_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIQuestPresenter);

static LocString TextOf(QuestStatus status) {
  switch (status) {
    case QuestStatus::Active: return LocString("Master", "Active");
    case QuestStatus::Completed: return LocString("Master", "Completed");
    case QuestStatus::Failed: return LocString("Master", "Failed");
    default: return {};
  }
}

void UIQuestPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("selection", _selection, Fill::Required);
  f("dailyOverlays", _dailyOverlays);
  f("title", _title, Fill::Required);
  f("status", _status, Fill::Required);
}

void UIQuestPresenter::OnCreated() {
  _selection->SetActive(_isSelected);
  _button->Clicked.Add(this, [this] {
    Clicked.RaiseGuarded(*this);
    MarkSeen();
  });
}

void UIQuestPresenter::Present(Ptr<QuestData> questData) {
  _quest = std::move(questData);
  _title->Subscribe(_quest->Title());
  _status->Subscribe(TextOf(_quest->Status()));
  Updated.RaiseGuarded();
}

void UIQuestPresenter::SetIsSelected(bool selected) {
  if (std::exchange(_isSelected, selected) == selected) return;
  _selection->SetActive(selected);
  if (selected) MarkSeen();
}

void UIQuestPresenter::SetIsDailyQuest(bool daily) {
  for (auto overlay : _dailyOverlays) overlay->SetActive(daily);
}

void UIQuestPresenter::MarkSeen() {
  _quest->Quest().Seen = true;
  Updated.RaiseGuarded();
}
