/*
 * Adds up the current values of the pools that can pay for mana, read afresh at each call.
 */
#include "game/player/stats/player_mana.hpp"

#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/mana.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

int PlayerMana::TotalAvailableMana() const {
  const auto spirit = Facade::GetMasteryData<SpiritMasteryData>();
  // The null check comes first, because the mastery data may be absent; then mana counts alone.
  if (!spirit || !spirit->LifeChanneling->IsActive()) return Mana->Value();
  return Mana->Value() + Player->EnergyShield().Value() + Player->EnergyShieldOverflow().Value() +
         Player->Health()->Value();
}
