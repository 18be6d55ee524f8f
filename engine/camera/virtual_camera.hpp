// A place and a lens that the real camera can take over. It takes over those of the one that was enabled last among
// those with the highest priority (camera_brain.hpp); activate the object or the component of one to show its view.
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
  std::optional<Vec3> Target;  // that it holds at a place of the picture

  Pose Shown() const { return At * Shake; }
};
CameraState Lerp(const CameraState& a, const CameraState& b, float t);  // a target of both stays in the picture

class VirtualCamera : public Component {
 public:
  int Priority = 0;
  uint32_t Channels = 1;  // bits: brains see those that share one with them
  CameraLens Lens;
  bool SetsLens = true;               // else the real camera keeps its own
  std::optional<float> BlendSeconds;  // until it has taken over; none: as the brain says

  // With a target, the camera keeps its rotation and stands so that the target is seen at this place and distance.
  // Without one it stays where its object is.
  Ref<Transform> Track;
  Vec3 TrackOffset;       // in the world
  Vec2 ScreenPosition;    // as a share of the picture, from its middle: 0.5 is the right or upper edge
  float Distance = 10;    // from the target
  float Damping = 0;      // seconds in which it catches up
  Ref<Transform> LookAt;  // it turns towards this

  const CameraState& State() const { return _state; }  // when it was last shown
  void JumpToTarget() { _isNew = true; }               // in the next frame it is there, instead of catching up

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  friend class CameraBrain;
  void Update(const Camera& output, float seconds);
  Vec3 PlaceBefore(Vec3 target, const Camera& output, float seconds);
  float DistanceFrom(Vec2 halfView, float seconds);  // of the target; farther for a group that has to fit in
  CameraState _state;
  bool _isNew = true;                     // it jumps to its place instead of catching up
  float _distance = 0, _stepsBackBy = 0;  // the second in metres a second
  uint64_t _enabledAs = 0;                // counts all that were
};
