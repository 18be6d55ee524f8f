#include "engine/animation/pose_constraint.hpp"

#include "engine/animation/running_components.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(PoseConstraint);

namespace {
auto& RunningConstraints() {
  static auto& all = *new RunningComponents<PoseConstraint>;
  return all;
}
const FrameSystem bend{Phase::Animation, 20, [] {
                         RunningConstraints().Step([](PoseConstraint& constraint, double) { constraint.Bend(); });
                       }};
}  // namespace

void PoseConstraint::OnEnabled() { RunningConstraints().Add(*this); }
void PoseConstraint::Describe(Fields& f) { f("weight", Weight); }
