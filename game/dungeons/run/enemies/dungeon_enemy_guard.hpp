// Removes enemies that a run has lost: those that fell through the floor, and those that stand where nobody can walk.
#pragma once

class AI;

namespace DungeonEnemyGuard {
inline int Removed = 0;  // since the game was started

void Tick(double seconds);   // looks at each enemy about twice a second
void CheckSpawn(AI& enemy);  // an enemy that appears 2 to 5 m from the ground is put onto it
void Clear();
}  // namespace DungeonEnemyGuard
