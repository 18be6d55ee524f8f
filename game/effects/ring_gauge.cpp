/*
 * Draws an arc by placing points on a LineRenderer. The share that was set and the share that is
 * drawn are kept apart: a rise is drawn at once, while a drop with a ShrinkTime is closed by
 * OnFrame at constant speed.
 */
#include "game/effects/ring_gauge.hpp"

#include "engine/render/line_renderer.hpp"

REGISTER_TYPE(RingGauge);

namespace {
constexpr int FullRingSteps = 48;
}

void RingGauge::OnCreated() {
  _line = Find<LineRenderer>();
  Show(_value);
}

void RingGauge::SetValue(float share) {
  _value = Clamp01(share);
  if (ShrinkTime <= 0 || _value >= _shown) {
    Show(_value);
  } else {
    _shrinkSpeed = (_shown - _value) / ShrinkTime;
  }
}

void RingGauge::OnFrame() {
  if (_shown > _value) Show(MoveTowards(_shown, _value, _shrinkSpeed * float(Time::Delta())));
}

void RingGauge::Show(float share) {
  _shown = share;
  if (!_line) return;  // SetValue was called before OnCreated
  const float angle = 2 * Pi * share;
  const int steps = CeilToInt(FullRingSteps * share);
  // An arc needs a point at both ends: a share of 0.5 takes 24 steps and 25 points. A share of 0
  // leaves no points.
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
