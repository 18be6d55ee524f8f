// Where an object of the world keeps its one flag for the hero who is played.
#pragma once
#include "engine/core/guid.hpp"
#include "game/save/schema/world/object_states.hpp"

// What isn't persistent is never saved, and starts over at every respawn.
ObjectState<>& SavedStateOf(const Guid& object, bool persistent = true);
