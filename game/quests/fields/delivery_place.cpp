#include "game/quests/fields/delivery_place.hpp"

#include "engine/data/types.hpp"
#include "game/world/object_spawner.hpp"

REGISTER_TYPE(CarryableWheel);
REGISTER_TYPE(CarryableStrawBundle);

Task<bool> DeliveryPlace::Take(Ref<Player> hero) {
  const auto carried = CarryOverheadIntractable::CarriedBy(*hero);
  if (!co_await CarryOverheadIntractable::Release(hero) || !carried) co_return false;
  if (const auto spawner = carried->Find<ObjectSpawner>()) spawner->Flag() = true;
  carried->Object().Destroy();
  co_return true;
}
