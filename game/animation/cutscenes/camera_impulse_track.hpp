// A track of a timeline whose clips shake the picture, whether or not the present view listens to impulses.
#pragma once
#include <vector>

#include "engine/animation/timeline.hpp"
#include "engine/camera/impulse.hpp"

struct CameraImpulseClip : TimelineSpan {  // its signal is stretched over its length
  std::optional<ImpulseDefinition> Definition = ImpulseDefinition();
  Vec3 Velocity{0, -1, 0};
  void Describe(Fields& f);
};

// Each clip is a real impulse too, which keeps the timeline's time. Clips that overlap add up.
class CameraImpulseTrack : public TimelineTrack {
 public:
  std::vector<CameraImpulseClip> Clips;

  std::unique_ptr<TimelineMixer> Build(TimelineDirector& director, Ref<SceneObject> target) const override;
  double End() const override;
  void Describe(Fields& f) override;
};
