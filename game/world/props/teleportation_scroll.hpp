// What a journey to a fountain costs, unless it is the active one.
#pragma once
#include "game/items/definitions/stackable_item.hpp"

class TeleportationScroll : public StackableItem {};
