/*
 * Works out where a virtual camera stands and what it shows. Update places the object before its
 * tracked target, turns it towards LookAt, and stores pose, lens, target and shake in _state,
 * which the brain reads and mixes with Lerp. The shake is kept apart from the object's own pose,
 * so it does not build up from frame to frame.
 */
#include "engine/camera/virtual_camera.hpp"

#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/camera/impulse.hpp"
#include "engine/camera/target_group.hpp"
#include "engine/data/types.hpp"
#include "engine/math/damping.hpp"

REGISTER_TYPE(VirtualCamera);

CameraLens Lerp(const CameraLens& a, const CameraLens& b, float t) {
  return {Lerp(a.FieldOfView, b.FieldOfView, t), Lerp(a.OrthographicSize, b.OrthographicSize, t),
          Lerp(a.NearPlane, b.NearPlane, t), Lerp(a.FarPlane, b.FarPlane, t)};
}

// Blends around the targets: a camera that moved on a straight line to the other side of its target would look past it.
static Pose LerpAround(const CameraState& a, const CameraState& b, float t) {
  const Quat rotation = Slerp(a.At.Rotation, b.At.Rotation, t);
  if (!a.Target || !b.Target) return {Lerp(a.At.Position, b.At.Position, t), rotation};
  // The target's place in the camera's own space. Two cameras that face each other with the target
  // 10 ahead both see it at z = 10, so halfway through the blend it is still 10 ahead.
  auto seen = [](const CameraState& by) { return Inverse(by.At.Rotation) * (*by.Target - by.At.Position); };
  return {Lerp(*a.Target, *b.Target, t) - rotation * Lerp(seen(a), seen(b), t), rotation};
}

CameraState Lerp(const CameraState& a, const CameraState& b, float t) {
  // If only one side sets a lens, that lens holds during the whole blend, since the other has none
  // to mix in.
  return {LerpAround(a, b, t),
          {Lerp(a.Shake.Position, b.Shake.Position, t), Slerp(a.Shake.Rotation, b.Shake.Rotation, t)},
          !a.SetsLens   ? b.Lens
          : !b.SetsLens ? a.Lens
                        : Lerp(a.Lens, b.Lens, t),
          a.SetsLens || b.SetsLens,
          a.Target && b.Target ? std::optional(Lerp(*a.Target, *b.Target, t)) : std::nullopt};
}

void VirtualCamera::OnEnabled() {
  static uint64_t count = 0;
  // Unique and growing, so the brain can decide between equal priorities.
  _enabledAs = ++count;
  _isNew = true;
  CameraBrain::Cameras().push_back(this);
}
void VirtualCamera::OnDisabled() { std::erase(CameraBrain::Cameras(), this); }

float VirtualCamera::DistanceFrom(Vec2 halfView, float seconds) {
  const auto framing = Find<GroupFraming>();
  const auto group = Track->Find<TargetGroup>();
  if (!framing || !framing->Enabled() || !group) return Distance;
  const float wanted = framing->DistanceTo(*group, Distance, Tf().Rotation(), halfView);
  // Damping would start from an outdated _distance on a jump, so the wanted distance is then taken
  // directly and the speed is cleared.
  if (!_isNew && framing->Damping > 0)
    return _distance = SmoothDamp(_distance, wanted, _stepsBackBy, framing->Damping, seconds);
  _stepsBackBy = 0;
  return _distance = wanted;
}

Vec3 VirtualCamera::PlaceBefore(Vec3 target, const Camera& output, float seconds) {
  const Quat rotation = Tf().Rotation();
  float distance = Distance, height = Lens.OrthographicSize;
  if (!output.Orthographic) {
    const float slope = std::tan(ToRadians(Lens.FieldOfView) / 2);
    distance = DistanceFrom({slope * output.Aspect(), slope}, seconds);
    // Half the height that is seen at the target. With a field of view of 60 and a distance of 10
    // it is 5.77, so a ScreenPosition.Y of 0.5 puts the target 5.77 above the middle, at the upper
    // edge.
    height = slope * distance;
  }
  const Vec2 aside = ScreenPosition * Vec2{height * output.Aspect(), height} * 2;
  return target - rotation * Vec3{aside.X, aside.Y, distance};
}

void VirtualCamera::Update(const Camera& output, float seconds) {
  if (Track) {
    // Must come before _isNew is cleared below, because DistanceFrom reads it too.
    const Vec3 place = PlaceBefore(Track->Position() + TrackOffset, output, seconds);
    constexpr float Nearly = 4.6f;  // after the damping time 1 % of the distance is left
    const bool jumps = std::exchange(_isNew, false) || Damping <= 0;
    // The exponential makes the pace independent of the frame rate. With a Damping of 0.5, a frame
    // of 0.1 seconds covers 60 % of the way.
    Tf().SetPosition(jumps ? place : Lerp(Tf().Position(), place, 1 - std::exp(-Nearly * seconds / Damping)));
  }
  // Comes after the move, so that the camera aims from its new place.
  if (LookAt) Tf().SetRotation(Quat::Look(LookAt->Position() - Tf().Position()));
  // This also clears the last shake, so that returning early without a listener leaves the picture
  // still.
  _state = {{Tf().Position(), Tf().Rotation()}, {}, Lens, SetsLens};
  if (Track) _state.Target = Track->Position() + TrackOffset;
  auto listener = Find<ImpulseListener>();
  if (!listener || !listener->Running()) return;
  const Pose shake = Impulses::At(_state.At.Position, *listener);
  _state.Shake = {shake.Position * listener->Gain, LerpUnclamped(Quat::Identity, shake.Rotation, listener->Gain)};
}

void VirtualCamera::Describe(Fields& f) {
  f("priority", Priority);
  f("channels", Channels);
  f("lens", Lens);
  f("setsLens", SetsLens);
  f("blendSeconds", BlendSeconds);
  f("track", Track);
  f("trackOffset", TrackOffset);
  f("screenPosition", ScreenPosition);
  f("distance", Distance);
  f("damping", Damping);
  f("lookAt", LookAt);
}
