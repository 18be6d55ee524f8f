#include "engine/animation/animation_clip.hpp"

#include <algorithm>

float ClipCurve::At(float seconds) const {
  if (Points.empty()) return 0;
  auto after = std::ranges::find_if(Points, [&](Vec2 point) { return point.X > seconds; });
  if (after == Points.begin()) return after->Y;
  if (after == Points.end()) return Points.back().Y;
  auto before = after - 1;
  return Lerp(before->Y, after->Y, InverseLerp(before->X, after->X, seconds));
}

void AnimationClip::SortEvents() {
  for (auto at = Events.begin(); at != Events.end(); ++at)  // a stable sort
    std::rotate(std::ranges::upper_bound(Events.begin(), at, at->Time, {}, &AnimationEvent::Time), at, at + 1);
  for (auto& event : Events) event.Clip = this;
}
