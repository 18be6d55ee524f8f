// Finds the path through a dungeon's stage from doorway to doorway, since its far rooms aren't loaded.
#pragma once
#include "engine/math/vector.hpp"

class DungeonBlock;

namespace StageWay {
bool IsInStage();  // whether the hero is in a stage, whose positions have no meaning in the open world

Vec3 DoorstepOf(const DungeonBlock& room);  // just behind the doorway through which the hero enters

// Returns a place behind the next doorway on the path, or the goal itself if both are in one room, or one is in none.
Vec3 Towards(Vec3 from, Vec3 goal);

// Whether a swinging blade is about to cross the hero's path. He waits until it has passed, and walks on behind it.
bool IsBladeComing(Vec3 here, Vec3 way);

// IsShutIn returns whether an ambush has shut the hero in. EndAmbushes ends it by turning all its statues correctly.
bool IsShutIn();
void EndAmbushes();
}  // namespace StageWay
