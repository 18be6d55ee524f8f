#include "engine/animation/aim_rig.hpp"

#include "engine/animation/animator.hpp"
#include "engine/animation/running_components.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(AimRig);

namespace {
auto& AllRunning() {
  static auto& all = *new RunningComponents<AimRig>;
  return all;
}
const FrameSystem aim{Phase::Animation, 20, [] { AllRunning().Step([](AimRig& rig, double) { rig.Bend(); }); }};
}  // namespace

void AimRig::OnEnabled() {
  _animator = FindAbove<Animator>(true);
  AllRunning().Add(*this);
}

void AimRig::Bend() {
  const bool isNewPose = _animator && _animator->PosedInFrame() == Time::Frame();  // else it would bend what it bent
  if (!isNewPose || Weight <= 0 || !Target || Bones.empty() || !Bones.back()) return;
  const Transform& end = *Bones.back();
  auto way = [&] { return Target->Position() - end.Position(); };
  float left = std::min(Angle(end.DirectionToWorld(Axis), way()), Limit) * Clamp01(Weight);
  for (size_t i = 0; i < Bones.size(); ++i) {
    if (!Bones[i]) continue;
    const float part = left / float(Bones.size() - i);
    const Quat bend = RotateTowards(Quat::Identity, Quat::FromTo(end.DirectionToWorld(Axis), way()), part);
    Bones[i]->SetRotation(bend * Bones[i]->Rotation());
    left -= part;
  }
}

void AimRig::Describe(Fields& f) {
  f("weight", Weight), f("target", Target), f("bones", Bones), f("axis", Axis), f("limit", Limit);
}
