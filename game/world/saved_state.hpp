// The saved flag of an object in the world, for the current hero.
#pragma once
#include "engine/core/guid.hpp"
#include "game/save/schema/world/object_states.hpp"

// Returns the state of the object with this GUID. A state that isn't persistent is never saved, and is reset at every
// respawn.
ObjectState<>& SavedStateOf(const Guid& object, bool persistent = true);
