// Enemies that a script calls when it is their turn.
#pragma once
#include "engine/core/task.hpp"

class AsyncObjectSpawner;

// Shows a spawner that was hidden, and ends when what came of it is dead or gone: at once if it died on an earlier
// visit. Given up if the spawner goes.
Task<> UntilBeaten(Ref<AsyncObjectSpawner> spawner);
