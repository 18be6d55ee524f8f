// How much mana the hero can pay.
#pragma once
#include "engine/core/ref.hpp"

class Mana;
class Player;

class PlayerMana {
 public:
  Ref<::Player> Player;
  Ref<::Mana> Mana;

  int TotalAvailableMana() const;  // with Life Channeling his energy shield and his life count too
};
