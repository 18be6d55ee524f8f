/*
 * Records which cranes have hit, and derives the giant's waves and health from their number.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_colossus_fight.hpp"

bool EchoesColossusFight::Hit(int crane) {
  if (!IsCrane(crane) || _spent[size_t(crane)]) return false;
  _spent[size_t(crane)] = true;
  return true;
}

int EchoesColossusFight::WaveAfterHit() const {
  const int hits = Hits();
  return _waves && hits >= 1 && hits <= WaveCount ? hits - 1 : -1;
}

int EchoesColossusFight::HealthLeft(int maxHealth) const {
  // Rounded up: of 100 health, 67, 34 and then 0 are left.
  return CeilToInt(double(maxHealth) * (Needed - Hits()) / Needed);
}
