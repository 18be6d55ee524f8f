// A track of a timeline that sets where on its spline the target is.
#pragma once
#include <vector>

#include "engine/animation/timeline.hpp"

struct BakedSplineAnimateAsset : TimelineSpan {
  float NormalizedTime = 0;
  void Describe(Fields& f) {
    TimelineSpan::Describe(f);
    f("normalizedTime", NormalizedTime);
  }
};

// The target's place is the sum of the clips' NormalizedTimes, each times the weight of its clip. So the target moves
// while a clip eases in or out.
class BakedSplineAnimateTrack : public TimelineTrack {
 public:
  std::vector<BakedSplineAnimateAsset> Clips;

  std::unique_ptr<TimelineMixer> Build(TimelineDirector& director, Ref<SceneObject> target) const override;
  double End() const override;
  void Describe(Fields& f) override {
    TimelineTrack::Describe(f);
    f("clips", Clips);
  }
};
