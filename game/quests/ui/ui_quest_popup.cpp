/*
 * Connects the button of a news popup to the quest log: a tap creates the log window, hands it the
 * quest before opening it, and then finishes the popup.
 */
#include "game/quests/ui/ui_quest_popup.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/quests/ui/window_quests.hpp"
#include "game/ui/kit/overlays/popup.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

REGISTER_TYPE(UIQuestPopup);

void UIQuestPopup::OnCreated() { _button->Clicked.Add(this, &UIQuestPopup::OpenLog); }

Task<> UIQuestPopup::OpenLog() {
  const auto log = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Quests>);
  log->Initialize(_questData);
  log->Open();
  if (_popup) _popup->Finish();
}
