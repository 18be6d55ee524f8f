/*
 * Simulates chains of bones as points that hang from their roots. Build turns each bone into a
 * point once; after that, each Step moves the points by gravity, wind and their velocity, pushes
 * them out of the colliders, restores the distances and turns the bones to match. The bones then
 * have the last word: Pose sets the points back onto them, and the new velocities follow from the
 * way that was really covered.
 */
#include "engine/cloth/bone_cloth.hpp"

#include "engine/cloth/cloth_wind.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/project_settings.hpp"

REGISTER_TYPE(BoneCloth);

static std::vector<BoneCloth*>& Cloths() {
  static auto& all = *new std::vector<BoneCloth*>;
  return all;
}

void BoneCloth::OnEnabled() {
  Cloths().push_back(this);
  // Points from before the cloth was disabled may be far from the bones by now, so they are put
  // back without speed.
  if (IsBuilt())
    Reset(true);
  else
    Build();
}
void BoneCloth::OnDisabled() { std::erase(Cloths(), this); }

void BoneCloth::Build() {
  for (auto& root : Roots)
    if (root) AddChain(*root, -1);
}

void BoneCloth::AddChain(Transform& bone, int parent) {
  // A parent is stored before its children, and each root directly before its whole chain.
  // FollowRoots, Reset and Pose rely on this order. Links are indices, because the vector may move
  // its points as it grows.
  const int index = int(_points.size());
  const Vec3 position = bone.Position();
  const float length = parent < 0 ? 0 : Distance(position, _points[size_t(parent)].Position);
  _points.push_back({&bone, parent, -1, bone.LocalRotation(), bone.LocalPosition(), length, position, {}});
  // Where a bone has several children, only the first one decides its direction.
  if (parent >= 0 && _points[size_t(parent)].FirstChild < 0) _points[size_t(parent)].FirstChild = index;
  for (Transform* child : bone.Children()) AddChain(*child, index);
}

void BoneCloth::Reset(bool keepsPose) {
  for (auto& point : _points) {
    if (!point.Bone) continue;
    // Turns the bone before reading positions. As parents come first, each position already
    // includes the turns above it.
    if (!keepsPose) point.Bone->SetLocalRotation(point.Rest);
    point.Position = point.Bone->Position();
    point.Velocity = {};
  }
}

void BoneCloth::AddVelocity(Vec3 change) {
  // Roots are left out, since they follow their bones and not the simulation.
  for (auto& point : _points)
    if (point.Parent >= 0) point.Velocity += change;
}

// A body that jumps far takes its cloth along instead of dragging it behind.
void BoneCloth::FollowRoots() {
  constexpr float Jump = 2;
  Vec3 jump;
  for (auto& point : _points) {
    if (point.Parent < 0) {
      const Vec3 position = point.Bone->Position(), way = position - point.Position;
      // Applies to all points up to the next root. If a root moves 3 in one step, its chain is
      // shifted by 3; if it moves 1, the chain stays behind and is pulled along by Constrain.
      jump = LengthSquared(way) > Jump * Jump ? way : Vec3::Zero;
      point.Position = position;
    } else
      point.Position += jump;
  }
}

void BoneCloth::Constrain(const std::vector<ClothBody>& bodies) {
  for (size_t i = 0; i < _points.size(); ++i) {
    auto& point = _points[i];
    if (point.Parent < 0) continue;
    auto& parent = _points[size_t(point.Parent)];
    for (auto& body : bodies) point.Position = body.Outside(point.Position, Radius);
    const Vec3 way = point.Position - parent.Position;
    const float length = Length(way);
    // For a length of 1 and points 1.25 apart, the error is 0.25 long and points away from the
    // parent. Points that coincide give no direction and are left alone.
    const Vec3 error = length > 1e-5f ? way * (1 - point.Length / length) : Vec3::Zero;
    // Both ends share the correction, except below a root: the root is fixed, so the child takes
    // all of it.
    if (parent.Parent >= 0) {
      point.Position -= error / 2;
      parent.Position += error / 2;
    } else
      point.Position -= error;
  }
}

void BoneCloth::Step(float seconds) {
  // Also rebuilds when a bone has been destroyed, because the code below uses each bone without a
  // test. All velocities start from zero then.
  if (!IsBuilt() || std::ranges::any_of(_points, [](auto& point) { return !point.Bone; })) {
    _points.clear();
    Build();
  }
  // The velocities are found by dividing by this time at the end.
  if (seconds <= 0) return;
  static std::vector<ClothBody> bodies;
  bodies.clear();
  for (auto& collider : Colliders)
    if (collider && collider->Running()) bodies.push_back(collider->Body());

  FollowRoots();
  static std::vector<Vec3> before;
  before.clear();
  const Vec3 gravity = ProjectSettings::Gravity * Gravity;
  const float kept = std::exp(-Damping * seconds);
  for (auto& point : _points) {
    // Recorded after FollowRoots, so a jump does not turn into speed. Roots are recorded too,
    // which keeps the indices equal to those of _points.
    before.push_back(point.Position);
    if (point.Parent < 0) continue;
    point.Velocity += (gravity + ClothWind::At(point.Position, Time::Now())) * seconds;
    point.Velocity = ClampLength(point.Velocity * kept, MostSpeed);
    point.Position += point.Velocity * seconds;
  }
  constexpr int Rounds = 6;
  for (int i = 0; i < Rounds; ++i) Constrain(bodies);
  // Stiffness applies to a sixtieth of a second. A value of 0.1 in a step of 1/30 becomes 1 - 0.9
  // * 0.9 = 0.19, so the cloth is equally stiff at other step lengths.
  Pose(1 - std::pow(1 - Clamp01(Stiffness), seconds * 60));
  // Taken from the real movement, so speed that a collider or a bone's length has stopped is lost.
  for (size_t i = 0; i < _points.size(); ++i)
    _points[i].Velocity = ClampLength((_points[i].Position - before[i]) / seconds, MostSpeed);
}

// Turns each bone towards its first child. The bones keep their lengths exactly, and then the points move to where the
// bones are.
void BoneCloth::Pose(float stiffness) {
  for (auto& point : _points) {
    Transform& bone = *point.Bone;
    point.Position = bone.Position();
    if (point.FirstChild < 0) continue;
    // The child comes later in the list, so its position is still the simulated one here.
    const auto& child = _points[size_t(point.FirstChild)];
    // Starting from the rest rotation keeps turns from adding up over the steps. It is also the
    // pose to which a stiffness of 1 returns.
    bone.SetLocalRotation(point.Rest);
    const Vec3 rest = bone.DirectionToWorld(child.Offset * bone.Scale()), now = child.Position - point.Position;
    const Quat turn = Quat::FromTo(rest, now);
    bone.SetRotation(Slerp(turn, Quat::Identity, stiffness) * bone.Rotation());
  }
}

void BoneCloth::Describe(Fields& f) {
  f("roots", Roots);
  f("colliders", Colliders);
  f("radius", Radius);
  f("gravity", Gravity);
  f("damping", Damping);
  f("stiffness", Stiffness);
  f("mostSpeed", MostSpeed);
}

static const FrameSystem step{Phase::Cameras, 10, [] {
                                if (Cloths().empty() || Time::Delta() <= 0) return;
                                constexpr float Longest = 1 / 30.f;  // in seconds
                                // A frame of 0.05 seconds becomes steps of 0.033 and 0.017. Of a
                                // very long frame only 0.1 seconds are simulated, which limits the
                                // work.
                                for (auto* cloth : Cloths())
                                  for (float left = std::min(float(Time::Delta()), 0.1f); left > 0; left -= Longest)
                                    cloth->Step(std::min(left, Longest));
                                BoneCloth::Stepped.RaiseGuarded();
                              }};
