// For the stats panels: the hero's stat points, and a way to follow changes of what he wears.
#pragma once
#include "engine/core/event.hpp"
#include "game/player/stats/explanation/hero_stat.hpp"
#include "game/save/schema/hero/stats.hpp"

namespace StatInputs {
Stats& Points();  // of the current hero
StatPoints& PointsOn(HeroAttribute attribute);
int PendingPoints();   // placed on any attribute, and not applied yet
int UnplacedPoints();  // the free ones that aren't pending

// Calls `changed` when a slot gets another item or something about its item changes, for as long as the owner lives.
void FollowEquipment(Entity& owner, Callback<void()> changed);
}  // namespace StatInputs
