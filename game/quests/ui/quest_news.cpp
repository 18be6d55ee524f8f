/*
 * Each changed quest gets a popup cloned from the model for its status, and a coroutine keeps it
 * from creation to removal. The list of popups is in order of arrival, and `HoldWhatHasToWait`
 * goes through it to decide which may run. That pass is repeated when windows open or close, when
 * a popup starts or ends, and when room runs out.
 */
#include "game/quests/ui/quest_news.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/ui/ui_quest_popup.hpp"
#include "game/ui/kit/overlays/hud_place.hpp"
#include "game/ui/kit/overlays/popup.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(QuestNews);

void QuestNews::Describe(Fields& f) {
  f("questPopupsHolder", _questPopupsHolder, Fill::Required);
  f("questUpdated", _questUpdated);
  f("questCompleted", _questCompleted);
  f("questFailed", _questFailed);
}

void QuestNews::OnCreated() {
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack&) { HoldWhatHasToWait(); });
}

// On a phone a long list of interactions leaves room for only one popup.
void QuestNews::OnFrame() {
  // The limit stays at one until a popup is removed, which sets it back to `MostAtOnce`.
  if (_questPopupsHolder->HasRoom() || _atOnce == 1) return;
  _atOnce = 1;
  HoldWhatHasToWait();
}

void QuestNews::Show(const Ptr<IQuestData>& quest) { ShowQuest(quest).Detach(); }

// Also true for a popup that is still held, since its entry stays until it is removed.
bool QuestNews::IsShowing(const Quest& quest) const {
  return std::ranges::any_of(_questPopups, [&](const QuestPopup& popup) { return popup.Of.Get() == &quest; });
}

Ref<Popup> QuestNews::ModelFor(const IQuestData& quest) const {
  switch (quest.Status()) {
    case QuestStatus::Active: return _questUpdated;
    case QuestStatus::Completed: return _questCompleted;
    case QuestStatus::Failed: return _questFailed;
    default: return nullptr;
  }
}

Task<> QuestNews::ShowQuest(Ptr<IQuestData> quest) {
  const Ref<Popup> model = ModelFor(*quest);
  if (!model) co_return;
  const Ref<Popup> popup = &Clone(*model, Place::Under(_questPopupsHolder->Tf()));
  _questPopups.push_back({popup, &quest->Quest()});
  // Runs however the coroutine ends, so an entry can't outlive its popup and block the places
  // behind it.
  const Finally remove{[&] {
    std::erase_if(_questPopups, [&](const QuestPopup& entry) { return entry.Shown == popup; });
    if (popup) popup->Object().Destroy();
    if (!Alive()) return;
    _atOnce = MostAtOnce;
    HoldWhatHasToWait();
  }};
  co_await Wait::NextFrame(popup);
  if (auto link = popup->Find<UIQuestPopup>()) link->Initialize(quest);
  const Task<> shown = popup->Show(quest->Title());
  // The pass skips popups that aren't playing, so it has to follow `Show`, but come before the
  // wait for its end.
  HoldWhatHasToWait();
  co_await shown;
}

void QuestNews::HoldWhatHasToWait() {
  int place = 0;
  // With a limit of 2, three playing popups get places 0, 1 and 2, and the third is held. An open
  // window holds them all.
  for (const QuestPopup& entry : _questPopups)
    if (entry.Shown && entry.Shown->IsPlaying())
      entry.Shown->Hold(WindowManager::ActiveWindows.Any() || place++ >= _atOnce);
}
