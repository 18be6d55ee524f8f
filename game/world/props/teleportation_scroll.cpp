/*
 * Registers the scroll's type, which adds nothing to StackableItem.
 */
#include "game/world/props/teleportation_scroll.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(TeleportationScroll);
