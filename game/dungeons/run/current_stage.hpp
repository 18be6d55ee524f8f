// The stage that is played, for pieces that also work without one.
#pragma once
#include <memory>

struct StagePlan;

namespace CurrentStage {
std::shared_ptr<const StagePlan> Plan();  // none between runs
int Floor();                              // 1 then
}  // namespace CurrentStage
