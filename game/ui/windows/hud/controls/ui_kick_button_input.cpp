/*
 * Passes a click on its button to the attacker of the player that Facade holds at that moment,
 * unless the player's input is off.
 */
#include "game/ui/windows/hud/controls/ui_kick_button_input.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIKickButtonInput);

void UIKickButtonInput::Describe(Fields& f) { f("button", _button, Fill::Self); }

void UIKickButtonInput::OnCreated() {
  _button->Clicked.Add(this, [] {
    if (Facade::Player->Input().Running()) Facade::Player->Attacker().Kick();  // input is off while the hero is dead
  });
}
