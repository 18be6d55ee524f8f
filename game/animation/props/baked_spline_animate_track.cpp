/*
 * Build() gives a mixer its own copy of the clips and the component found on the target. The mixer
 * then sets that component's time in each frame.
 */
#include "game/animation/props/baked_spline_animate_track.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/animation/props/baked_spline_animate.hpp"

REGISTER_TYPE(BakedSplineAnimateTrack);

namespace {
struct BakedSplineAnimateMixer final : TimelineMixer {
  std::vector<BakedSplineAnimateAsset> Clips;
  Ref<BakedSplineAnimate> Moved;

  void Frame(double time) override {
    if (!Moved) return;
    float place = 0;
    // A clip for 0.8 at weight 0.5 gives 0.4. Where no clip has any weight, the place is 0.
    for (auto& clip : Clips) place += clip.WeightAt(time) * clip.NormalizedTime;
    Moved->SetNormalizedTime(place);
  }
};
}  // namespace

std::unique_ptr<TimelineMixer> BakedSplineAnimateTrack::Build(TimelineDirector&, Ref<SceneObject> target) const {
  auto mixer = std::make_unique<BakedSplineAnimateMixer>();
  mixer->Clips = Clips;
  if (target) mixer->Moved = target->Find<BakedSplineAnimate>();
  return mixer;
}

double BakedSplineAnimateTrack::End() const {
  float end = 0;
  for (auto& clip : Clips) end = std::max(end, clip.End());
  return end;
}
