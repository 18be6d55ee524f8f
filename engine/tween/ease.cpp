#include "engine/tween/ease.hpp"

#include "engine/math/scalar.hpp"

namespace {
float BounceOut(float t) {  // four parabolas, each a quarter as high as the one before
  constexpr float width = 2.75f, steepness = width * width;
  struct {
    float End, Middle, Floor;
  } const hops[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {3, 2.625f, 0.984375f}};
  for (auto& hop : hops)
    if (t < hop.End / width) return steepness * (t - hop.Middle / width) * (t - hop.Middle / width) + hop.Floor;
  return 1;
}

// The In curve of a family. Its Out and InOut curves are derived from this one.
float In(Ease family, float t, float overshoot, float period) {
  switch (family) {
    case Ease::InSine: return 1 - std::cos(t * Pi / 2);
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InQuart: return t * t * t * t;
    case Ease::InCirc: return 1 - std::sqrt(std::max(0.f, 1 - t * t));
    case Ease::InBack: return t * t * ((overshoot + 1) * t - overshoot);
    case Ease::InElastic:
      return t <= 0 || t >= 1 ? t : -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * Pi / period);
    case Ease::InBounce: return 1 - BounceOut(1 - t);
    default: return t;
  }
}
}  // namespace

float Eased(Ease ease, float t, float overshoot) {
  if (ease == Ease::Linear) return t;
  int which = int(ease) - 1;
  Ease family = Ease(which / 3 * 3 + 1);
  switch (which % 3) {
    case 0: return In(family, t, overshoot, 0.3f);
    case 1: return 1 - In(family, 1 - t, overshoot, 0.3f);
    default:  // each half covers half the distance, so it overshoots more to look the same
      return t < 0.5f ? In(family, 2 * t, overshoot * 1.525f, 0.45f) / 2
                      : 1 - In(family, 2 - 2 * t, overshoot * 1.525f, 0.45f) / 2;
  }
}
