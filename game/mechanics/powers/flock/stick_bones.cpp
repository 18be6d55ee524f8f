/*
 * Finds the bone of an enemy that lies nearest to a point. Bones are treated as line segments,
 * taken from a fixed table for humanoids and from the skinned renderers' bones for others. The
 * segments are cached for each enemy, while their positions are read anew in every search, so the
 * result fits the current pose.
 */
#include "game/mechanics/powers/flock/stick_bones.hpp"

#include "engine/animation/bone_bending.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"

namespace {
// The head has no further bone here, so it is paired with itself and counts as a point.
constexpr std::pair<HumanBone, HumanBone> HumanSegments[] = {
    {HumanBone::Hips, HumanBone::Spine},
    {HumanBone::Spine, HumanBone::Chest},
    {HumanBone::Chest, HumanBone::Neck},
    {HumanBone::UpperChest, HumanBone::Neck},
    {HumanBone::Neck, HumanBone::Head},
    {HumanBone::Head, HumanBone::Head},
    {HumanBone::LeftUpperArm, HumanBone::LeftLowerArm},
    {HumanBone::LeftLowerArm, HumanBone::LeftHand},
    {HumanBone::RightUpperArm, HumanBone::RightLowerArm},
    {HumanBone::RightLowerArm, HumanBone::RightHand},
    {HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg},
    {HumanBone::LeftLowerLeg, HumanBone::LeftFoot},
    {HumanBone::RightUpperLeg, HumanBone::RightLowerLeg},
    {HumanBone::RightLowerLeg, HumanBone::RightFoot},
};
}  // namespace

float StickBones::DistanceToBone(Vec3 point, Vec3 from, Vec3 to) {
  constexpr float ShortestSquared = 1e-8f;
  const Vec3 bone = to - from;
  const float square = LengthSquared(bone);
  // Clamped, so that a point beyond an end is measured to that end. A bone of almost no length is
  // treated as its start, which avoids dividing by zero.
  const float share = square > ShortestSquared ? Clamp01(Dot(point - from, bone) / square) : 0;
  return Distance(point, from + bone * share);
}

Transform& StickBones::Nearest(AI& enemy, Vec3 point) {
  // The enemy's own transform is the answer if no bone can be used.
  Transform* nearest = &enemy.Tf();
  float best = Infinity;
  for (const Bone& bone : BonesOf(enemy)) {
    if (!bone.From) continue;
    const Vec3 from = bone.From->Position();
    const float distance = DistanceToBone(point, from, bone.To ? bone.To->Position() : from);
    if (distance >= best) continue;
    nearest = bone.From.Get();
    best = distance;
  }
  return *nearest;
}

const std::vector<StickBones::Bone>& StickBones::BonesOf(AI& enemy) {
  constexpr int MostKnown = 32;
  if (const auto* known = _known.Find(&enemy)) return *known;
  // At the limit, entries are pruned first, and if that frees nothing the whole cache is emptied.
  // A returned list is therefore only good until the next call.
  if (_known.Count() >= MostKnown) _known.Prune();
  if (_known.Count() >= MostKnown) _known.Clear();
  return _known[&enemy] = FindBones(enemy);
}

std::vector<StickBones::Bone> StickBones::FindBones(AI& enemy) {
  std::vector<Bone> bones;
  const auto body = enemy.Animator();
  if (body && body->Animator().IsHumanoid()) {
    for (const auto& [from, to] : HumanSegments)
      if (const auto bone = BoneOf(body->Animator(), from)) bones.push_back({bone, BoneOf(body->Animator(), to)});
    return bones;
  }
  std::vector<Ref<Transform>> all;
  for (const auto skin : enemy.FindAllBelow<SkinnedRenderer>(true))
    for (const Ref<Transform> bone : skin->Bones)
      if (bone && std::ranges::find(all, bone) == all.end()) all.push_back(bone);
  for (const Ref<Transform> bone : all) {
    const Ref<Transform> parent = bone->Parent();
    // A bone whose parent is also in the list forms a segment from parent to bone, and Nearest
    // returns the parent, the joint that turns it. Others count as points.
    const bool isLimb = parent && std::ranges::find(all, parent) != all.end();
    bones.push_back(isLimb ? Bone{parent, bone} : Bone{bone, nullptr});
  }
  return bones;
}
