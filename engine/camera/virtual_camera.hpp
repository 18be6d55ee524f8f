// A place and a lens for the real camera. The real camera uses the virtual camera with the highest priority, and among
// equals the one that was enabled last (camera_brain.hpp). To show the view of a virtual camera, enable it or activate
// its object.
#pragma once
#include <optional>

#include "engine/math/pose.hpp"
#include "engine/scene/scene_object.hpp"

class Camera;

struct CameraLens {
  float FieldOfView = 60, OrthographicSize = 5;
  float NearPlane = 0.3f, FarPlane = 1000;
  void Describe(Fields& f) {
    f("fieldOfView", FieldOfView);
    f("orthographicSize", OrthographicSize);
    f("nearPlane", NearPlane);
    f("farPlane", FarPlane);
  }
};
CameraLens Lerp(const CameraLens& a, const CameraLens& b, float t);

// What a virtual camera, or a blend of two, shows.
struct CameraState {
  Pose At;     // without shakes
  Pose Shake;  // in the camera's space
  CameraLens Lens;
  bool SetsLens = true;
  std::optional<Vec3> Target;  // the tracked point

  Pose Shown() const { return At * Shake; }
};
CameraState Lerp(const CameraState& a, const CameraState& b, float t);  // a target that both have stays in the picture

class VirtualCamera : public Component {
 public:
  int Priority = 0;
  uint32_t Channels = 1;  // bits: a CameraBrain uses the cameras that have a bit in common with it
  CameraLens Lens;
  bool SetsLens = true;               // false: the real camera keeps the lens that it has
  std::optional<float> BlendSeconds;  // duration of the change to this camera; nullopt: that of the brain

  // If Track is set, the camera keeps its rotation and moves so that the target is seen at ScreenPosition and Distance.
  // Otherwise it stays where its object is.
  Ref<Transform> Track;
  Vec3 TrackOffset;       // in world space
  Vec2 ScreenPosition;    // as a share of the picture, from its middle: 0.5 is the right or upper edge
  float Distance = 10;    // from the target
  float Damping = 0;      // seconds in which it catches up
  Ref<Transform> LookAt;  // the camera turns towards this

  const CameraState& State() const { return _state; }  // as it was last shown
  void JumpToTarget() { _isNew = true; }               // the next update reaches the target, without Damping

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  friend class CameraBrain;
  void Update(const Camera& output, float seconds);
  Vec3 PlaceBefore(Vec3 target, const Camera& output, float seconds);
  float DistanceFrom(Vec2 halfView, float seconds);  // from the target; a GroupFraming fits it to the group
  CameraState _state;
  bool _isNew = true;                     // the next update jumps to the target, without Damping
  float _distance = 0, _stepsBackBy = 0;  // _stepsBackBy is the speed, in metres a second
  uint64_t _enabledAs = 0;                // a number that grows with each camera that is enabled
};
