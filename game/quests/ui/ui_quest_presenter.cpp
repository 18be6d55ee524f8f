/*
 * Fills a row of the log with a quest's title and status and animates between its selected and
 * unselected looks. Selecting or clicking the row marks the quest as seen, and `Updated` tells the
 * alert that `Count` may have changed. `Present` has to come before either, since `MarkSeen` needs
 * the quest.
 */
#include "game/quests/ui/ui_quest_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIQuestPresenter);

namespace {
constexpr double SelectionSeconds = 0.25;
constexpr float UnselectedScale = 0.95f;

LocString TextOf(QuestStatus status) {
  switch (status) {
    case QuestStatus::Active: return LocString("Master", "Active");
    case QuestStatus::Completed: return LocString("Master", "Completed");
    case QuestStatus::Failed: return LocString("Master", "Failed");
    default: return {};
  }
}
}  // namespace

Color UIQuestPresenter::StatusColors::Of(const Ptr<QuestData>& quest) const {
  // `OnCreated` sets the look before `Present` has supplied a quest, so null gets the active
  // colour.
  const QuestStatus status = quest ? quest->Status() : QuestStatus::Active;
  if (status == QuestStatus::Completed) return Completed;
  return status == QuestStatus::Failed ? Failed : Active;
}

void UIQuestPresenter::StatusColors::Describe(Fields& f) {
  f("active", Active);
  f("completed", Completed);
  f("failed", Failed);
}

void UIQuestPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("content", _content, Fill::Required);
  f("selection", _selection, Fill::Required);
  f("title", _title, Fill::Required);
  f("status", _status, Fill::Required);
  f("defaultTitleColor", _defaultTitleColor);
  f("selectedTitleColor", _selectedTitleColor);
  f("statusColors", _statusColors);
  f("selectedStatusColors", _selectedStatusColors);
  f("dailyOverlays", _dailyOverlays);
  f("inDevelopmentIndicator", _inDevelopmentIndicator);
}

void UIQuestPresenter::OnCreated() {
  AnimateSelection(true);
  SetIsDailyQuest(false);
  _button->Clicked.Add(this, [this] {
    Clicked.RaiseGuarded(*this);
    // A click on a row that is already selected changes nothing in `SetIsSelected`, so the quest
    // is marked here as well.
    MarkSeen();
  });
}

void UIQuestPresenter::Present(Ptr<QuestData> questData) {
  _quest = std::move(questData);
  _title->Subscribe(_quest->Title());
  _status->Subscribe(TextOf(_quest->Status()));
  const bool isUnfinished =
      std::ranges::any_of(_quest->SubQuests(), [](auto& step) { return step->IsInDevelopment(); });
  if (_inDevelopmentIndicator) _inDevelopmentIndicator->SetActive(isUnfinished);
  AnimateSelection(true);  // the colours depend on its status
  Updated.RaiseGuarded();
}

void UIQuestPresenter::SetIsSelected(bool selected) {
  // Selecting the same row again neither restarts the animation nor raises `Updated`.
  if (std::exchange(_isSelected, selected) == selected) return;
  AnimateSelection();
  if (selected) MarkSeen();
}

void UIQuestPresenter::SetIsDailyQuest(bool daily) {
  for (auto overlay : _dailyOverlays) overlay->SetActive(daily);
}

void UIQuestPresenter::MarkSeen() {
  // The badge of the log watches this value too and stops counting the quest.
  _quest->Quest().Seen = true;
  Updated.RaiseGuarded();
}

void UIQuestPresenter::AnimateSelection(bool atOnce) {
  struct Look {
    Vec3 Scale;
    float Alpha;
    Color Title, Status;
  };
  auto& title = *_title->Find<UiText>();
  auto& status = *_status->Find<UiText>();
  // Starts from what is on screen, so a change of mind halfway doesn't jump. A row caught at scale
  // 0.975 while growing from 0.95 to 1 shrinks back from 0.975.
  const Look from{_content->LocalScale(), _selection->Alpha(), title.Tint(), status.Tint()};
  const Look to{Vec3::One * (_isSelected ? 1 : UnselectedScale), _isSelected ? 1.f : 0.f,
                _isSelected ? _selectedTitleColor : _defaultTitleColor,
                (_isSelected ? _selectedStatusColors : _statusColors).Of(_quest)};
  _selecting.Kill();
  // The title and status references are to components, not to locals, so they stay usable after
  // this method returns. `from` and `to` are copied.
  _selecting = Tweens::Value(this, 0.f, 1.f, SelectionSeconds, [=, this, &title, &status](float t) {
    _content->SetLocalScale(Lerp(from.Scale, to.Scale, t));
    _selection->SetAlpha(Lerp(from.Alpha, to.Alpha, t));
    title.SetTint(Lerp(from.Title, to.Title, t));
    status.SetTint(Lerp(from.Status, to.Status, t));
  });
  _selecting.On(Clock::Unscaled);
  // Jumps to the final look, for a row that has just been created or filled.
  if (atOnce) _selecting.Complete();
}
