// Gives access to the player's input through `Facade::Input`. Its object is kept when scenes change.
#pragma once
#include "engine/input/input_player.hpp"

class PlayerInputSingleton : public Component {
 public:
  InputPlayer& PlayerInput() const { return *_playerInput; }
  void Describe(Fields& f) override { f("playerInput", _playerInput, Fill::Self); }

 private:
  Ref<InputPlayer> _playerInput;
};
