/*
 * Begin looks up whether the stage's end trial was passed before and keeps the answer together
 * with the stage. IsSolvedIn combines it with the current plan to pick out the end block, and
 * Apply marks the trial pieces there as solved. The answer stays the same until the next Begin or
 * a reset, so progress made in the meantime doesn't change it.
 */
#include "game/dungeons/run/dungeon_end_trial.hpp"

#include "engine/core/start_up.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/logic/plan/end_trial_once.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"

namespace {
struct Trial {
  Ref<DungeonLevelStageSettings> Stage;
  bool IsDone = false;
} trial;

bool WasPassed(Ref<DungeonLevelStageSettings> stage) {
  // Endless stages, and stages without a level, never count as passed, so their trial has to be
  // solved each time.
  if (!stage || !stage->Level || stage->IsEndless() || !DungeonServices::Meta) return false;
  const auto progress = DungeonServices::Meta->For(stage->Level->Dungeon);
  const StageKey key = DungeonRunLayout::KeyOf(stage);
  return progress && key.IsValid() && EndTrialOnce::IsDone(&*progress, key);
}
}  // namespace

START_UP(ResetStatics, [] { trial = {}; });

bool DungeonEndTrial::IsDone() { return trial.IsDone; }

void DungeonEndTrial::Begin(Ref<DungeonLevelStageSettings> stage) { trial = {stage, WasPassed(stage)}; }

bool DungeonEndTrial::IsSolvedIn(Ref<const DungeonBlock> block) {
  // The block must belong to the stage that Begin was given, or the answer for one stage would be
  // applied to another.
  if (!trial.IsDone || !block || !trial.Stage || block->DungeonLevelStage != trial.Stage || !DungeonServices::Plans)
    return false;
  const auto& plan = DungeonServices::Plans->CurrentStage();
  // Only the plan's layout tells which block is the end block, so without a plan nothing is
  // solved.
  return plan && EndTrialOnce::IsEndBlock(plan->Layout(), block->Guid);
}

void DungeonEndTrial::Apply(Scene& scene, Ref<const DungeonBlock> block) {
  if (!IsSolvedIn(block)) return;
  for (const auto& root : scene.Roots()) StartSolved(*root);
}

void DungeonEndTrial::Apply(SceneObject& root, Ref<const DungeonBlock> block) {
  if (IsSolvedIn(block)) StartSolved(root);
}

void DungeonEndTrial::StartSolved(SceneObject& root) {
  constexpr bool AlsoInactive = true;
  // Inactive pieces are included, so that one which is activated later is solved as well.
  for (const auto& part : root.FindAllBelow<IDungeonEndTrial>(AlsoInactive))
    Guarded(&root, [&] { part->StartSolved(); });
}
