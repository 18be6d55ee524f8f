#include "game/ui/windows/progression/window_game_ended_here.hpp"

#include "engine/data/types.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_GameEndedHereFowNow);

void Window_GameEndedHereFowNow::OnCreated() {
  KorvaneWindow::OnCreated();
  Opened.Add([](WindowBase&) {
    Facade::Storage->CurrentCharacterStorage().Progress.Quests.ShowIsInDevelopmentIndicatorV1 = true;
  });
}
