// How the world says no: the reason in the warning popup, and the rattle of a lock.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/vector.hpp"

void Refuse(const LocString& reason, std::optional<Vec3> soundAt = std::nullopt);
void RefuseWithoutItem(const LocString& reason);  // he has brought the wrong thing: the sound is that of the interface
