// Shows the player why something can't be done: a warning popup with the reason, and the sound of a rattling lock.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/vector.hpp"

void Refuse(const LocString& reason, std::optional<Vec3> soundAt = std::nullopt);
void RefuseWithoutItem(const LocString& reason);  // for a missing item: plays the interface's version of the sound
