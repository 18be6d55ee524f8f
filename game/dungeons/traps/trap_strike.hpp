// What a trap does to whoever is in the way at the moment that it hits.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/core/task.hpp"

class Component;
class DamageTrigger;

// The volume hurts for so long. It spares a hero who rolls, and no weapon is a part of anybody's body.
Task<> StrikeWith(Component& trap, Ref<DamageTrigger> hit, double seconds);
