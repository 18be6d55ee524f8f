/*
 * Moves each enabled group to the weighted mean of its members, and works out how far a camera
 * must stand back to show them all. BoxIn measures the group in a given space, and DistanceTo
 * turns that box into a distance.
 */
#include "engine/camera/target_group.hpp"

#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"
#include "engine/math/pose.hpp"

REGISTER_TYPE(TargetGroup);
REGISTER_TYPE(GroupFraming);

static std::vector<TargetGroup*>& Groups() {
  static auto& all = *new std::vector<TargetGroup*>;
  return all;
}

void TargetGroup::OnEnabled() { Groups().push_back(this); }
void TargetGroup::OnDisabled() { std::erase(Groups(), this); }

void TargetGroup::Update() {
  Vec3 sum;
  float weights = 0;
  for (auto& member : Members)
    if (member.Object && member.Weight > 0) {
      sum += member.Object->Position() * member.Weight;
      weights += member.Weight;
    }
  // Without a member that counts, the group stays where it is, and nothing is divided by zero.
  if (weights > 0) Tf().SetPosition(sum / weights);
}

// A member with less weight counts as smaller and nearer to the middle, so one that fades in grows out of the middle.
Bounds TargetGroup::BoxIn(const Mat4& space) const {
  float most = 0;
  for (auto& member : Members)
    if (member.Object) most = std::max(most, member.Weight);
  const Vec3 middle = space.Point(Tf().Position());
  Bounds box{middle, middle};
  for (auto& member : Members) {
    if (!member.Object || member.Weight <= 0) continue;
    // Weights are relative to the largest: 2 and 1 give shares of 1 and 0.5. The divisor is above
    // 0, because this member's own weight is.
    const float share = member.Weight / most;
    const Vec3 at = LerpUnclamped(middle, space.Point(member.Object->Position()), share);
    box = box.With(Bounds{at, at}.Grown(member.Radius * share));
  }
  return box;
}

void TargetGroup::Describe(Fields& f) { f("members", Members); }

// Returns the distance at which all corners of the group's box are inside the picture, as far as Travel allows.
float GroupFraming::DistanceTo(const TargetGroup& group, float distance, const Quat& rotation, Vec2 halfView) const {
  // A space with the group's middle as origin and the camera's axes, so a negative z lies nearer
  // to the camera.
  const Pose toView = Inverse(Pose(group.Tf().Position(), rotation));
  const Bounds box = group.BoxIn(Mat4::Placed(toView.Position, toView.Rotation));
  const float width = std::max(std::abs(box.Min.X), std::abs(box.Max.X)) / halfView.X;
  const float height = std::max(std::abs(box.Min.Y), std::abs(box.Max.Y)) / halfView.Y;
  // The near face decides, as things look largest there. If both edges need 4, a Size of 0.8 and a
  // near face 1 before the middle give 4 / 0.8 + 1 = 6.
  const float wanted = std::max(width, height) / std::max(Size, 0.01f) - box.Min.Z;
  // From a distance of 10, a wanted 6 is a move of 4 forwards; a Travel.Y of 3 would stop it at 7.
  // The inner maximum keeps the limits in the order that clamp requires.
  return std::max(distance - std::clamp(distance - wanted, Travel.X, std::max(Travel.X, Travel.Y)), 0.01f);
}

void GroupFraming::Describe(Fields& f) {
  f("size", Size);
  f("travel", Travel);
  f("damping", Damping);
}

static const FrameSystem updateGroups{Phase::Cameras, -10, [] {
                                        for (auto* group : Groups()) group->Update();
                                      }};
