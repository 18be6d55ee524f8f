#include "game/ui/kit/overlays/popup_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/ui/ui_quest_popup.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(PopupOverlay);

void PopupOverlay::Describe(Fields& f) {
  f("error", _error, Fill::Required), f("warning", _warning, Fill::Required), f("levelUp", _levelUp, Fill::Required);
  f("questPopupsHolder", _questPopupsHolder, Fill::Required);
  f("questUpdated", _questUpdated), f("questCompleted", _questCompleted), f("questFailed", _questFailed);
}

void PopupOverlay::OnCreated() {
  Facade::Popup = this;
  WindowManager::ActiveWindows.Changed.Add(this, &PopupOverlay::OnWindowsChanged);
}

void PopupOverlay::ShowWarning(LocString message) { _warning->Show(std::move(message)).Detach(); }
void PopupOverlay::ShowError(LocString message) { _error->Show(std::move(message)).Detach(); }
void PopupOverlay::LevelUp(LocString message) { _levelUp->Show(std::move(message)).Detach(); }
void PopupOverlay::QuestUpdated(Ptr<IQuestData> quest) { ShowQuest(std::move(quest)).Detach(); }

bool PopupOverlay::IsShowing(const Quest& quest) const {
  return std::ranges::any_of(_questPopups, [&](const QuestPopup& popup) { return popup.Of.Get() == &quest; });
}

Ref<Popup> PopupOverlay::ModelFor(const IQuestData& quest) const {
  switch (quest.Status()) {
    case QuestStatus::Active: return _questUpdated;
    case QuestStatus::Completed: return _questCompleted;
    case QuestStatus::Failed: return _questFailed;
    default: return nullptr;
  }
}

Task<> PopupOverlay::ShowQuest(Ptr<IQuestData> quest) {
  const Ref<Popup> model = ModelFor(*quest);
  if (!model) co_return;
  const Ref<Popup> popup = &Clone(*model, Place::Under(*_questPopupsHolder));
  _questPopups.push_back({popup, &quest->Quest()});
  const Finally remove{[&] {
    std::erase_if(_questPopups, [&](const QuestPopup& entry) { return entry.Shown == popup; });
    if (popup) popup->Object().Destroy();
  }};
  co_await Wait::NextFrame(popup);
  if (auto link = popup->Find<UIQuestPopup>()) link->Initialize(quest);
  const Task<> shown = popup->Show(quest->Title());
  popup->Hold(WindowManager::ActiveWindows.Any());
  co_await shown;
}

void PopupOverlay::OnWindowsChanged(const WindowStack& windows) {
  for (const QuestPopup& entry : _questPopups)
    if (entry.Shown && entry.Shown->IsPlaying()) entry.Shown->Hold(windows.Any());
}
