#include "game/effects/ring_gauge.hpp"

#include "engine/render/line_renderer.hpp"

REGISTER_TYPE(RingGauge);

namespace {
constexpr int FullRingSteps = 40;
}

void RingGauge::OnCreated() {
  _line = Find<LineRenderer>();
  SetValue(1);
}

void RingGauge::SetValue(float share) {
  const float angle = 2 * Pi * Clamp01(share);
  const int steps = CeilToInt(FullRingSteps * Clamp01(share));
  _line->SetPointCount(size_t(steps > 0 ? steps + 1 : 0));
  for (int i = 0; i <= steps && steps > 0; ++i) {
    const float at = angle * float(i) / float(steps);
    _line->SetPoint(size_t(i), Vec3(std::sin(at), 0, std::cos(at)) * _radius);
  }
}

void RingGauge::SetColor(Color color) {
  _line->Style.StartColor = color;
  _line->Style.EndColor = color;
}
