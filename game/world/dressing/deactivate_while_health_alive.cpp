/*
 * Hides its object first, then asks the spawner for its creature and shows the object again unless
 * that creature lives. An inactive spawner, a missing creature and one without Health all count as
 * no living creature.
 */
#include "game/world/dressing/deactivate_while_health_alive.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

REGISTER_TYPE(DeactivateWhileHealthAlive);

Task<> DeactivateWhileHealthAlive::Look() {
  Object().SetActive(false);
  co_await Wait::NextFrame(this);
  co_await Wait::NextFrame(this);  // the spawner has had its first frame
  if (_spawner->Object().ActiveInTree()) {
    const Ref<SceneObject> creature = co_await _spawner->WhenCompleted();
    if (auto health = creature ? creature->Find<Health>() : nullptr; health && health->IsAlive()) co_return;
  }
  if (Alive()) Object().SetActive(true);
}

void DeactivateWhileHealthAlive::Describe(Fields& f) { f("spawner", _spawner, Fill::Required); }
