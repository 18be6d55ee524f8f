/*
 * Lays out the sign's arrow, line and wall mark from the values AnvilTracker passes in, sizing the
 * arrow by the target's ring.
 */
#include "game/mechanics/powers/smith/wall_sign.hpp"

#include "engine/data/types.hpp"
#include "engine/render/line_renderer.hpp"

REGISTER_TYPE(WallSign);

void WallSign::Describe(Fields& f) {
  f("arrow", _arrow);
  f("line", _line);
  f("impact", _impact);
  f("ringRadius", _ringRadius);
  f("arrowWidth", _arrowWidth);
  f("arrowLength", _arrowLength);
  f("arrowOffset", _arrowOffset);
  f("impactSize", _impactSize);
  f("lift", _lift);
}

void WallSign::Show(Vec3 center, float indicatorScale, Vec3 direction, Vec3 wall) {
  const float ring = _ringRadius * indicatorScale, length = _arrowLength * ring;
  const Vec3 lift = Vec3::Up * _lift, middle = center + direction * (_arrowOffset * ring) + lift;
  _arrow->SetPose(middle, Quat::Look(direction));
  _arrow->SetLocalScale({_arrowWidth * ring, 1, length});

  // The arrow's tip, half its length past its middle. At scale 1 the ring is 0.66, so the tip is
  // about 0.84 m from the center.
  const Vec3 start = middle + direction * (length / 2);
  // The target may stand at the wall already.
  const Vec3 end = Dot(direction, wall + lift - start) < 0 ? start : wall + lift;
  _line->SetPoint(0, start);
  _line->SetPoint(1, end);
  // Pulled back from the wall by a quarter of its size, 0.08 m at 0.32.
  _impact->SetPosition(end - direction * (_impactSize / 4));
  _impact->SetLocalScale(Vec3::One * _impactSize);
  Object().SetActive(true);
}
