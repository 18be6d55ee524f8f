// The stage that the hero has entered last, for components that also work outside a run.
#pragma once
#include <memory>

struct StagePlan;

namespace CurrentStage {
std::shared_ptr<const StagePlan> Plan();  // null before the first stage
int Floor();                              // 1 before the first stage
}  // namespace CurrentStage
