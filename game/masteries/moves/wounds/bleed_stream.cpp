/*
 * Runs a particle stream from a point on an enemy's body and keeps it there while the body moves.
 * Spawn picks a first anchor and clones the particles; a cut then replaces the anchor with the
 * wounded bone. Point and direction are stored in the space of Reference(), and Follow turns them
 * back into a world pose every late frame until the stream is stopped. Stopping is final, as
 * nothing resets _isStopped.
 */
#include "game/masteries/moves/wounds/bleed_stream.hpp"

#include <cctype>

#include "engine/particles/particle_system.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/animation/character_animator.hpp"
#include "game/combat/statuses/skin_effects.hpp"
#include "game/enemies/framework/ai.hpp"

REGISTER_TYPE(BleedStream);

namespace {
// Prefers the base skin that SkinEffects reports. Otherwise the renderer with the most bones wins,
// and the first one found wins a tie.
Ref<SkinnedRenderer> SkinOf(const AI& enemy) {
  if (const auto worn = SkinEffects::SkinBaseOf(enemy.Object()).As<SkinnedRenderer>()) return worn;
  Ref<SkinnedRenderer> richest;
  for (const auto& skin : enemy.FindAllBelow<SkinnedRenderer>(true))
    if (!richest || skin->Bones.size() > richest->Bones.size()) richest = skin;
  return richest;
}

Vec3 BodyMiddleOf(const AI& enemy, float fallbackHeight) {
  if (const auto controller = enemy.Controller()) return controller->Tf().ToWorld(controller->Center());
  if (const auto collider = enemy.Find<Collider>(); collider && collider->Enabled())
    return collider->WorldBounds().Center();
  return enemy.Tf().Position() + Vec3::Up * fallbackHeight;
}

Ref<Transform> NearestBone(std::span<const Ref<Transform>> bones, Vec3 point, bool (*isWanted)(std::string_view)) {
  Ref<Transform> nearest;
  float least = Infinity;
  for (const auto& bone : bones) {
    if (!bone || (isWanted && !isWanted(bone->Object().Name))) continue;
    if (const float distance = LengthSquared(bone->Position() - point); distance < least) {
      nearest = bone;
      least = distance;
    }
  }
  return nearest;
}

// Tries the humanoid bones first, then bones named like a spine or chest, and finally whichever
// bone is nearest to the middle.
Ref<Transform> TorsoOf(const AI& enemy, Ref<SkinnedRenderer> skin, Vec3 middle) {
  const auto animator = enemy.Animator();
  if (animator && animator->Animator().IsHumanoid())
    for (const HumanBone bone : {HumanBone::Chest, HumanBone::Spine, HumanBone::UpperChest})
      if (const auto found = animator->Animator().Bone(bone)) return &found->Tf();
  if (!skin) return nullptr;
  const auto torso = NearestBone(skin->Bones, middle, &BleedStream::IsSpineOrChest);
  return torso ? torso : NearestBone(skin->Bones, middle, nullptr);
}

// Measures to the segments between the bone and those children that are bones of the skin too. A
// bone without such children counts as a point.
float DistanceToBone(const Transform& bone, std::span<const Ref<Transform>> bones, Vec3 point) {
  float least = Infinity;
  for (Transform* child : bone.Children())
    if (std::ranges::find(bones, Ref<Transform>(child)) != bones.end())
      least = std::min(least, BleedStream::SegmentDistance(bone.Position(), child->Position(), point));
  return least < Infinity ? least : Distance(bone.Position(), point);
}

int DepthOf(const Transform& bone) {
  int depth = 0;
  for (const Transform* above = bone.Parent(); above; above = above->Parent()) ++depth;
  return depth;
}
}  // namespace

BleedStream& BleedStream::Spawn(const Template& drips, AI& enemy, float fallbackHeight) {
  const Vec3 body = BodyMiddleOf(enemy, fallbackHeight);
  const auto skin = SkinOf(enemy);
  const Ref<Transform> anchor = TorsoOf(enemy, skin, skin ? skin->WorldBounds().Center() : body);

  auto& object = enemy.Object().InScene()->Create("BleedStream", &enemy.Tf());
  object.Tf().SetPosition(body);
  auto& stream = object.Add<BleedStream>();
  // With an anchor only the direction is set, and the local point stays at the anchor's origin.
  // Without one, the point is kept in the enemy's space, where the default aim is already the
  // enemy's forward.
  stream._anchor = anchor;
  if (anchor)
    stream._localAim = anchor->DirectionToLocal(enemy.Tf().Forward());
  else
    stream._localPoint = enemy.Tf().ToLocal(body);

  stream._particles = Clone(drips.Root(), Place::Under(object.Tf())).FindBelow<ParticleSystem>(true);
  object.SetLayer(Layers::Index("player"), true);
  // The rate is zeroed before Play(), so no drops fall at the template's own rate before the owner
  // asks for them.
  stream.Bleed(0);
  stream.Follow();
  if (stream._particles) stream._particles->Play();
  return stream;
}

void BleedStream::Bleed(float rate) {
  if (_particles) _particles->Emission.RateOverTime = rate;
}

void BleedStream::Cut(const AI& enemy, Ref<Collider> struck, Vec3 point, Vec3 normal) {
  const auto skin = SkinOf(enemy);
  const Ref<Transform> bone = skin ? WoundBoneOf(struck, enemy.Tf(), skin->Bones, point) : Ref<Transform>();
  // The centre matters only if the hit has no usable normal: OutwardOf then points from it to the
  // wound.
  const Vec3 centre = struck ? struck->WorldBounds().Center() : (bone ? *bone : Tf()).Position();
  Cut(bone, point, OutwardOf(normal, point, centre));
}

// A null bone makes the parent, which is the enemy, the reference. The world values are converted
// once here, so the wound keeps its place on the bone however the bone moves later.
void BleedStream::Cut(Ref<Transform> bone, Vec3 point, Vec3 outward) {
  _anchor = bone;
  const Ref<Transform> reference = Reference();
  if (!reference) return;
  _localPoint = reference->ToLocal(point);
  _localAim = Normalized(reference->DirectionToLocal(outward));
  Follow();
}

// Only sets the deadline that OnLateFrame checks. With a time of 3 and a fade of 2, emission ends
// after 3 seconds and the object goes after 5.
void BleedStream::BleedOut(float rate, float time, float fadeOut) {
  Bleed(rate);
  _fadeOut = fadeOut;
  _stopsAt = Time::Now() + time;
}

void BleedStream::StopEmitting() {
  _isStopped = true;
  Bleed(0);
  if (_particles) _particles->Stop();
}

void BleedStream::Stop(float fadeOut) {
  StopEmitting();
  Object().Destroy(fadeOut);
}

void BleedStream::OnLateFrame() {
  if (_isStopped) return;
  Follow();
  if (Time::Now() >= _stopsAt) Stop(_fadeOut);
}

// The deadline is checked only in OnLateFrame, so a stream that is disabled while bleeding out is
// destroyed at once rather than left waiting for it.
void BleedStream::OnDisabled() {
  if (IsBleedingOut() && !_isStopped) Object().Destroy();
}

void BleedStream::Follow() {
  const Ref<Transform> reference = Reference();
  if (!reference) return;
  Tf().SetPosition(LengthSquared(_localPoint) < 1e-10f ? reference->Position() : reference->ToWorld(_localPoint));
  const Vec3 aim = reference->DirectionToWorld(_localAim);
  // An aim of almost no length gives no direction to look in, so the last rotation is kept.
  if (_particles && LengthSquared(aim) > 0.0001f) _particles->Tf().SetRotation(Quat::Look(aim));
}

// Falls back from the normal to the direction away from the centre, and then to up, so the result
// is never a zero vector.
Vec3 BleedStream::OutwardOf(Vec3 normal, Vec3 point, Vec3 centre) {
  if (LengthSquared(normal) > 0.0001f) return Normalized(normal);
  return LengthSquared(point - centre) > 0.0001f ? Normalized(point - centre) : Vec3::Up;
}

// Projects the point onto the segment and clamps it to the ends. From (0,0,0) to (2,0,0), the
// point (3,1,0) projects to 6 / 4 = 1.5, is clamped to 1, and lies about 1.41 away. A segment
// without length is treated as a point, which avoids dividing by zero.
float BleedStream::SegmentDistance(Vec3 from, Vec3 to, Vec3 point) {
  const Vec3 way = to - from;
  const float length = LengthSquared(way);
  return Distance(length > 0 ? from + way * Clamp01(Dot(point - from, way) / length) : from, point);
}

bool BleedStream::IsSpineOrChest(std::string_view bone) {
  std::string name(bone);
  // The letter is taken as unsigned because tolower is undefined for negative values.
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return name.contains("spine") || name.contains("chest");
}

Ref<Transform> BleedStream::WoundBoneOf(Ref<Collider> struck, const Transform& root,
                                        std::span<const Ref<Transform>> bones, Vec3 point) {
  // Climbs from the collider to the first ancestor that is a bone of the skin, and stops below the
  // root.
  if (struck)
    for (Transform* at = &struck->Tf(); at && at != &root; at = at->Parent())
      if (std::ranges::find(bones, Ref<Transform>(at)) != bones.end()) return at;

  Ref<Transform> nearest;
  float least = Infinity;
  int depth = -1;
  for (const auto& bone : bones) {
    if (!bone) continue;
    const float distance = DistanceToBone(*bone, bones, point);
    const int ownDepth = DepthOf(*bone);
    // At a joint, the parent's segment ends where the child's begins, so both are equally near and
    // depth decides. With `least` at 0.1 and depth 5, a bone at 0.1005 and depth 6 wins, but one
    // of depth 5 doesn't. `least` never rises, so a row of ties can't drift away from the point.
    if (distance > least + Tie || (distance > least - Tie && ownDepth <= depth)) continue;
    nearest = bone;
    depth = ownDepth;
    least = std::min(least, distance);
  }
  return nearest;
}
