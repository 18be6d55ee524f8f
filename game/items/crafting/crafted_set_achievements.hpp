// Remembers what the hero has forged, and reports how far that brings him with each set of equipment.
#pragma once

class ItemData;

namespace CraftedSetAchievements {
void Crafted(const ItemData& result);
}
