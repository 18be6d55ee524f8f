#include "engine/animation/aim_rig.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(AimRig);

void AimRig::Bend() {
  _turned.resize(Bones.size());
  for (size_t i = 0; i < Bones.size(); ++i) {
    if (!Bones[i]) continue;
    // Undoes the last turn of a bone that has got no new pose since.
    if (Bones[i]->LocalRotation() == _turned[i].Bent) Bones[i]->SetLocalRotation(_turned[i].Posed);
    _turned[i].Posed = Bones[i]->LocalRotation();
  }
  if (Weight > 0 && Target && !Bones.empty() && Bones.back()) {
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
  for (size_t i = 0; i < Bones.size(); ++i)
    if (Bones[i]) _turned[i].Bent = Bones[i]->LocalRotation();
}

void AimRig::Describe(Fields& f) {
  PoseConstraint::Describe(f);
  f("target", Target);
  f("bones", Bones);
  f("axis", Axis);
  f("limit", Limit);
}
