/*
 * Recognises a hit by a sickle by finding the Weapon on the damaging object and searching the
 * unique mechanics in its data for one that implements ISickleMechanic.
 */
#include "game/combat/weapons/weapon_mechanic_traits.hpp"

#include "game/combat/weapons/weapon.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/mechanics/unique_mechanic.hpp"

// A null damager, an object without a Weapon, and a weapon without data all give false.
bool ISickleMechanic::IsOn(Ref<SceneObject> damager) {
  const Ref<Weapon> weapon = damager ? damager->Find<Weapon>() : nullptr;
  auto isSickle = [](const auto& mechanic) { return As<ISickleMechanic>(mechanic.Get()) != nullptr; };
  return weapon && weapon->Data() && std::ranges::any_of(weapon->Data()->UniqueMechanics(), isSickle);
}
