// A timeline track whose clips shake the picture, even if the current view ignores impulses.
#pragma once
#include <vector>

#include "engine/animation/timeline.hpp"
#include "engine/camera/impulse.hpp"

struct CameraImpulseClip : TimelineSpan {  // the shaking is stretched to the length of the clip
  std::optional<ImpulseDefinition> Definition = ImpulseDefinition();
  Vec3 Velocity{0, -1, 0};
  void Describe(Fields& f);
};

// Each clip also starts a normal impulse, whose time follows the timeline. Clips that overlap add up.
class CameraImpulseTrack : public TimelineTrack {
 public:
  std::vector<CameraImpulseClip> Clips;

  std::unique_ptr<TimelineMixer> Build(TimelineDirector& director, Ref<SceneObject> target) const override;
  double End() const override;
  void Describe(Fields& f) override;
};
