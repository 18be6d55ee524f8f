#include "game/quests/quest_feedback.hpp"

#include <set>

#include "game/app/menu/menu.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

namespace {
constexpr std::string_view QuestStartedSfx = "AudioEffect-quest-started";
constexpr std::string_view QuestUpdatedSfx = "AudioEffect-quest-updated";
constexpr std::string_view QuestCompletedSfx = "AudioEffect-quest-completed";
constexpr std::string_view QuestFailedSfx = "AudioEffect-quest-failed";

bool CanShowPopups() {
  return !Menu::IsOpen() && WindowManager::ActiveWindows.IsEmpty() &&
         !(Facade::LoadingScreen && Facade::LoadingScreen->IsInProcess());
}

std::string_view SoundOf(const Quest& quest, Quest::States before) {
  if (quest.IsCompletedSuccessfully()) return QuestCompletedSfx;
  if (quest.IsFailed()) return QuestFailedSfx;
  return before == Quest::States::None ? QuestStartedSfx : QuestUpdatedSfx;
}

Ptr<IQuestData> PresenterOf(const Quest& quest) {
  const auto* found = Facade::QuestsManager->QuestsPerStoreCache().Find(quest.Path());
  return found ? *found : nullptr;
}
}  // namespace

bool QuestFeedback::IsShowing(const Quest& quest) const {
  return Contains(_questsToPopUp, Ref<const Quest>(&quest)) || (Facade::Popup && Facade::Popup->IsShowing(quest));
}

Task<> QuestFeedback::Show(Ref<Quest> quest, Quest::States before) {
  AddUnique(_questsToPopUp, quest);
  if (!Facade::Popup) co_return;  // the quest is shown with the next one
  do {
    co_await Wait::Until(this, &CanShowPopups);
    co_await Wait::Seconds(1, this);
  } while (!CanShowPopups());
  if (_questsToPopUp.empty() || !Facade::Popup) co_return;  // empty: another call has shown them all

  DropDoubles();
  if (quest) SoundManager::PlaySfx2D(std::string(SoundOf(*quest, before))).Detach();
  for (auto& changed : std::exchange(_questsToPopUp, {})) Facade::Popup->QuestUpdated(PresenterOf(*changed));
}

// Removes quests that changed together with one of their steps, since the step is shown; news that read the same as
// earlier ones; and quests that the log doesn't know.
void QuestFeedback::DropDoubles() {
  auto isWaiting = [this](const Ptr<SubQuestData>& step) {
    return Contains(_questsToPopUp, Ref<Quest>(&step->Quest()));
  };
  std::set<std::pair<QuestStatus, std::string>> told;
  for (size_t i = 0; i < _questsToPopUp.size();) {
    const Ptr<IQuestData> presenter = _questsToPopUp[i] ? PresenterOf(*_questsToPopUp[i]) : nullptr;
    const auto whole = presenter.As<QuestData>();
    if (!presenter || (whole && std::ranges::any_of(whole->SubQuests(), isWaiting)) ||
        !told.emplace(presenter->Status(), presenter->Title().Resolve()).second)
      _questsToPopUp.erase(_questsToPopUp.begin() + ptrdiff_t(i));
    else
      ++i;
  }
}
