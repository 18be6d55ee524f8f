// Keeps the hero's own blows from carrying him into pits and into water that kills.
#pragma once
#include "engine/math/vector.hpp"

class PlayerMover;

// Whether a horizontal step would lead the hero over a pit or water that kills, or close to its edge.
bool LeadsToDeath(const PlayerMover& mover, Vec3 step);
