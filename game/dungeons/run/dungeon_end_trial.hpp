// The trial before a stage's exit must be passed once in a cycle. Whoever enters a stage that he has completed finds it
// solved.
#pragma once
#include "engine/core/ref.hpp"

class DungeonBlock;
class DungeonLevelStageSettings;
class Scene;
class SceneObject;

namespace DungeonEndTrial {
bool IsDone();  // that of the stage that was entered last

void Begin(Ref<DungeonLevelStageSettings> stage);  // before its blocks are there
bool IsSolvedIn(Ref<const DungeonBlock> block);    // only in the stage's end block

// For what is made inside a block, before its pieces are initialised.
void Apply(Scene& scene, Ref<const DungeonBlock> block);
void Apply(SceneObject& root, Ref<const DungeonBlock> block);
void StartSolved(SceneObject& root);
}  // namespace DungeonEndTrial
