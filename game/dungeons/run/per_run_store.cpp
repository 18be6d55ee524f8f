/*
 * Notices a new run by a changed plan or a new launch of the game.
 */
#include "game/dungeons/run/per_run_store.hpp"

#include <utility>

#include "engine/core/start_up.hpp"
#include "game/dungeons/run/current_stage.hpp"

namespace {
int launches = 0;
}
START_UP(ResetStatics, [] { ++launches; });

bool RunMark::IsAnother() {
  const auto plan = CurrentStage::Plan();
  // Comparing the owners tells an expired plan from none, since both lock to null.
  const bool samePlan = plan == _plan.lock() && !plan.owner_before(_plan) && !_plan.owner_before(plan);
  _plan = plan;
  return std::exchange(_launch, launches) != launches || !samePlan;
}
