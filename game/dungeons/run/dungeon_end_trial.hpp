// The trial in front of a stage's exit must be passed only once in a cycle: in a stage that the hero has completed
// before, it is already solved.
#pragma once
#include "engine/core/ref.hpp"

class DungeonBlock;
class DungeonLevelStageSettings;
class Scene;
class SceneObject;

namespace DungeonEndTrial {
bool IsDone();  // whether it was solved already when the hero entered the stage

void Begin(Ref<DungeonLevelStageSettings> stage);  // call it before the blocks are made
bool IsSolvedIn(Ref<const DungeonBlock> block);    // true only for the stage's end block

// Apply marks the trial's pieces as solved if IsSolvedIn(block), StartSolved in any case. Call them before the pieces
// are initialised.
void Apply(Scene& scene, Ref<const DungeonBlock> block);
void Apply(SceneObject& root, Ref<const DungeonBlock> block);
void StartSolved(SceneObject& root);
}  // namespace DungeonEndTrial
