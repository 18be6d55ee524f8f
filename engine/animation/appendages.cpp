/*
 * Poses chains, named bones and legs from the values of a BodyPose. The constructor records the
 * rest pose that all later steps start from, and Bind matches the names in a PoseSet to bones and
 * chains, once for each change of set. MoveNamedBones adds to what it finds, so without Begin its
 * changes would pile up from pose to pose.
 */
#include "engine/animation/appendages.hpp"

#include "engine/animation/body_plan.hpp"
#include "engine/animation/pose_set.hpp"
#include "engine/scene/scene_object.hpp"

Pose PoseInBody(const Transform* bone, const Transform& body) {
  Pose pose;
  // Each parent goes on the left, up to the body but without it. A null bone gives the default
  // pose, and scale is ignored.
  for (; bone && bone != &body; bone = bone->Parent()) pose = Pose{bone->LocalPosition(), bone->LocalRotation()} * pose;
  return pose;
}

Appendages::Appendages(const BodyPlan& plan) : _body(&plan.Tf()) {
  // With one bone missing, all lists stay empty and the later calls move nothing.
  if (std::ranges::any_of(plan.Bones, [](auto& bone) { return !bone; })) return;
  for (auto& bone : plan.Bones) _bones.push_back({bone, {bone->LocalPosition(), bone->LocalRotation()}});
  for (auto& chain : plan.Chains) _chains.push_back({chain.Id, size_t(chain.First), size_t(chain.Links)});
  for (auto& leg : plan.Legs) {
    const Bone* bones = &_bones[size_t(leg.First)];
    // The foot is measured where it is now, so the figure must still be in its rest pose.
    const Vec3 foot = PoseInBody(bones[2].Object.Get(), *_body).Position;
    _legs.push_back({.First = size_t(leg.First),
                     .Group = size_t(leg.Group),
                     .Bones = {bones[1].Rest.Position, bones[2].Rest.Position},
                     .RestFoot = foot,
                     .Side = foot.X < 0 ? -1.f : 1.f});
  }
}

void Appendages::Bind(const PoseSet& poses) {
  _boundTo = &poses;
  _namedBones.clear();
  _namedChains.clear();
  for (Leg& leg : _legs) leg.Slots.clear();
  auto sideOf = [](const PoseNames::Entry& entry) { return entry.Lies == PoseNames::Side::Left ? -1.f : 1.f; };

  for (size_t slot = 0; slot < poses.Rest.BoneCount; ++slot)
    for (size_t i = 0; i < _bones.size(); ++i) {
      const PoseNames::Entry& entry = poses.Names.Bones[slot];
      if (!_bones[i].Object || !entry.Fits(_bones[i].Object->Object().Name)) continue;
      // A slot that fits a leg's upper bone shifts the foot in PlaceFeet, which works out that
      // bone's rotation itself.
      if (auto leg = std::ranges::find(_legs, i, &Leg::First); leg != _legs.end())
        leg->Slots.push_back(slot);
      else
        _namedBones.push_back({i, slot, sideOf(entry)});
    }
  for (size_t slot = 0; slot < poses.Rest.ChainCount; ++slot)
    for (size_t i = 0; i < _chains.size(); ++i) {
      const PoseNames::Entry& entry = poses.Names.Chains[slot];
      if (entry.Fits(_chains[i].Id.Text())) _namedChains.push_back({i, slot, sideOf(entry)});
    }
}

// Resets the named bones to their rest pose. BodyRig may then turn them, and MoveNamedBones adds the pose's values to
// that.
void Appendages::Begin(const PoseSet& poses) {
  // Comes before Bind, which drops the list: bones that only the former PoseSet names must go back
  // to rest first.
  for (const Named& named : _namedBones) {
    const Bone& bone = _bones[named.Index];
    if (!bone.Object) continue;
    bone.Object->SetLocalPose(bone.Rest.Position, bone.Rest.Rotation);
    bone.Object->SetLocalScale(Vec3::One);
  }
  if (_boundTo.Get() != &poses) Bind(poses);
}

void Appendages::MoveNamedBones(const BodyPose& pose) const {
  for (const auto& [index, slot, side] : _namedBones) {
    Transform* bone = _bones[index].Object.Get();
    if (!bone) continue;
    const BonePose& move = pose.Bones[slot];
    // With side -1, Shift (1, 2, 3) becomes (-1, 2, 3) and Turn (10, 20, 30) becomes (10, -20,
    // -30).
    bone->SetLocalPose(bone->LocalPosition() + move.Shift * Vec3{side, 1, 1},
                       bone->LocalRotation() * Quat::Euler(move.Turn * Vec3{1, side, side}));
    if (move.Grow != Vec3::Zero) bone->SetLocalScale(bone->LocalScale() + move.Grow);
  }
}

void Appendages::BendChains(const BodyPose& pose, float legLength) const {
  for (const auto& [index, slot, side] : _namedChains) Bend(_chains[index], pose.Chains[slot], side, pose, legLength);
}

// Computes each link's direction relative to the root's rest pose, and turns the link by the difference to the one
// before it.
void Appendages::Bend(const Chain& chain, const ChainPose& bend, float side, const BodyPose& pose,
                      float legLength) const {
  const Vec3 link = _bones[chain.First + 1].Rest.Position;
  const Vec3 level = Normalized(Cross(link, Vec3::Up));
  // The cross product gives no axis for a vertical link, which therefore gets the axis of a link
  // along +Z.
  const Vec3 liftAxis = level == Vec3::Zero ? -Vec3::Right : level;
  const bool goesBack = link.Z < -std::abs(link.Y);
  const Vec3 swayAxis = Normalized(Cross(liftAxis, link));

  const float step = Length(link) * (goesBack ? -1 : 1);
  // Without a wave length in the pose, one wave spans the chain, which also avoids a division by
  // 0. Four links then have phases of 45, 135, 225 and 315 degrees, negative if the chain goes
  // back.
  const float waveLength =
      std::abs(pose.WaveLength) > 0.01f ? pose.WaveLength * legLength : Length(link) * float(chain.Links);
  Quat before;
  for (size_t i = 0; i < chain.Links; ++i) {
    const float share = float(i + 1) / float(chain.Links), middle = (float(i) + 0.5f) / float(chain.Links);
    const float phase = 2 * Pi * step * (float(i) + 0.5f) / waveLength;
    const float wave = std::sin(phase) * pose.WavePhase.X + std::cos(phase) * pose.WavePhase.Y;
    // Rear acts on all links alike, Curl grows towards the tip, and Arch is strongest in the
    // middle. With four links, Curl 40 gives 10, 20, 30 and 40.
    const float lift = bend.Rear + bend.Curl * share + bend.Arch * std::sin(middle * Pi);
    const float sway = bend.Sway * share * side * (goesBack ? -1 : 1) + bend.Wave * wave;
    const Quat points = Quat::AngleAxis(lift, liftAxis) * Quat::AngleAxis(sway, swayAxis);
    const Bone& bone = _bones[chain.First + i];
    if (bone.Object)
      bone.Object->SetLocalRotation(Normalized((i == 0 ? bone.Rest.Rotation : Inverse(before)) * points));
    before = points;
  }
}

void Appendages::PlaceFeet(const BodyPose& pose, const Pose& hipsFromRest) const {
  for (const Leg& leg : _legs) {
    const Bone& first = _bones[leg.First];
    Transform* upper = first.Object.Get();
    Transform* lower = _bones[leg.First + 1].Object.Get();
    if (!upper || !lower) continue;
    const GroupStep& step = pose.Steps[leg.Group];
    Vec3 shift = step.At;
    for (size_t slot : leg.Slots) shift += pose.Bones[slot].Shift * Vec3{leg.Side, 1, 1};
    // Shifts are in leg lengths. The cross product stands for a small turn about the vertical:
    // with Turn 0.1, a rest foot at (0.2, 0, 0.5) moves by (0.05, 0, -0.02).
    const Vec3 standing = leg.RestFoot + shift * leg.Bones.Length() + Cross(Vec3::Up, leg.RestFoot) * step.Turn;
    // Loose 0 leaves the foot where it stands; 1 carries it along with the hips.
    const Vec3 foot = Lerp(standing, hipsFromRest * standing, pose.Loose);

    // Reads the parent's present pose, so the trunk must be posed before this.
    const Pose socket = PoseInBody(upper->Parent(), *_body) * first.Rest;
    const TwoBones::Turns turns = leg.Bones.Reach(Inverse(socket) * foot, leg.Bones.Pole());
    upper->SetLocalRotation(Normalized(first.Rest.Rotation * turns.Upper));
    // Both turns are relative to the socket, but the lower bone hangs on the upper one, so the
    // upper turn is taken out.
    lower->SetLocalRotation(Normalized(Inverse(turns.Upper) * turns.Lower));
  }
}
