// Predicts what a laid-out stage will contain, with the same rolls that its scenes make when they are loaded.
#pragma once
#include <memory>

#include "game/dungeons/logic/plan/par_time.hpp"
#include "game/dungeons/logic/plan/predicted_stage.hpp"

namespace StagePredictor {
PredictedStage Predict(std::shared_ptr<const Layout> layout, const PredictionSettings& settings);

bool IsTrapActive(const Guid& blockGuid, const TrapMeta& trap);
DungeonElement ElementOf(const Layout& layout, const PlacedBlock& placed, const TrapMeta& trap);

// Counts the enemy hazards in blocks with enemies and in their neighbours, as if the block `without` were empty.
int TrapsNearEnemies(const PredictedStage& stage, int without = -1);
}  // namespace StagePredictor
