// Lets a script spawn an enemy and wait until it is dead.
#pragma once
#include "engine/core/task.hpp"

class AsyncObjectSpawner;

// Activates the object of a hidden spawner, and ends when the enemy that it spawns is dead or destroyed: at once if he
// died on an earlier visit. Cancelled if the spawner is destroyed.
Task<> UntilBeaten(Ref<AsyncObjectSpawner> spawner);
