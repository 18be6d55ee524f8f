// What a trap does to whoever is in the way at the moment that it hits.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/core/task.hpp"

class Component;
class DamageTrigger;

// Switches the trap's volume on for some seconds. It spares a hero who rolls, and ignores weapons, since they are no
// part of anybody's body.
Task<> StrikeWith(Component& trap, Ref<DamageTrigger> hit, double seconds);
