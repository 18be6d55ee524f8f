// The way through a dungeon's stage, whose far rooms aren't loaded: from doorway to doorway.
#pragma once
#include "engine/math/vector.hpp"

class DungeonBlock;

namespace StageWay {
bool IsInStage();  // whose places are none of the world's

Vec3 DoorstepOf(const DungeonBlock& room);  // behind the doorway by which the hero comes in

// A place behind the next doorway; the goal itself if it is in the same room, or in no dungeon.
Vec3 Towards(Vec3 from, Vec3 goal);

// Whether a blade swings towards the next steps. Whoever lets it pass gets through behind it.
bool IsBladeComing(Vec3 here, Vec3 way);

// Whether an ambush has shut the hero in, and the end of it: all its statues turn to where they belong.
bool IsShutIn();
void EndAmbushes();
}  // namespace StageWay
