// Remembers what the hero has forged, and reports his progress in the achievements for forging whole sets.
#pragma once

class ItemData;

namespace CraftedSetAchievements {
void Crafted(const ItemData& result);
}
