/*
 * Multiplies the factors of all sources into one, so that 1.5 and 1.2 give 1.8 and an empty table
 * gives 1, and looks for a mechanic among those of a weapon.
 */
#include "game/mechanics/mechanic_scaler.hpp"

#include "game/items/equipment/equipment_data.hpp"
#include "game/mechanics/unique_mechanic.hpp"

float MechanicScaler::Multiplier() const {
  float product = 1;
  for (const auto& [source, scale] : _scales) product *= scale;
  return product;
}

bool MechanicScaler::AppliesTo(const UniqueMechanic& source, const EquipmentData* weapon) {
  // Compares addresses, so another mechanic of the same class doesn't count.
  return weapon &&
         std::ranges::any_of(weapon->UniqueMechanics(), [&](const auto& carried) { return carried.Get() == &source; });
}
