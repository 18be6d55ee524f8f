#include "game/player/interaction/generic_player_trigger.hpp"

#include "engine/physics/collider.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(GenericPlayerTrigger);

void GenericPlayerTrigger::OnTriggerEnter(Collider& other) {
  if (other.FindAbove<Player>()) Activator.Activate(this);
}

void GenericPlayerTrigger::OnTriggerExit(Collider& other) {
  if (other.FindAbove<Player>()) Activator.TryDeactivate(this);
}
