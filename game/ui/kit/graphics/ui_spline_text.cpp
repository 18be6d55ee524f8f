/*
 * Bends a label by moving the corners of its glyphs after each layout. UpdateTextOnCurve measures
 * the curve into a table, turns each glyph's place on the straight line into a value of t, and
 * turns the glyph to the tangent there. The bending starts from straight glyphs, so a changed
 * curve needs a new layout, which SetCurveDirty requests.
 */
#include "game/ui/kit/graphics/ui_spline_text.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"

REGISTER_TYPE(UISplineText);

void UISplineText::OnEnabled() {
  if (Points.size() < 4) Points = {{-100, 0}, {-50, 50}, {50, -50}, {100, 0}};
  // Subscribed before the layout is requested below, so that this component hears of the change.
  UiText::Changed.Add(this, &UISplineText::UpdateTextOnCurve);
  SetCurveDirty();
}

void UISplineText::OnDisabled() { UiText::Changed.Remove(this, &UISplineText::UpdateTextOnCurve); }

void UISplineText::SetCurveDirty() {
  if (auto label = Find<UiText>()) label->Regenerate();
}

Vec2 UISplineText::CalculateCubicBezierPoint(float t, Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3) {
  const float u = 1 - t;
  return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

Vec2 UISplineText::CalculateCubicBezierTangent(float t, Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3) {
  const float u = 1 - t;
  return 3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2);
}

Vec2 UISplineText::GetPoint(float t) const { return OnSegment(t, &CalculateCubicBezierPoint); }
Vec2 UISplineText::GetTangent(float t) const { return OnSegment(t, &CalculateCubicBezierTangent); }

Vec2 UISplineText::OnSegment(float t, Vec2 (*formula)(float, Vec2, Vec2, Vec2, Vec2)) const {
  const float along = Clamp01(t) * float(CurveCount());
  // With 7 points there are two segments: t = 0.75 gives 1.5, which is halfway along the segment
  // that starts at point 3. The limit keeps t = 1 in the last segment. At least four points are
  // needed.
  const int segment = std::min(FloorToInt(along), CurveCount() - 1);
  const Vec2* p = t >= 1 ? &Points[Points.size() - 4] : &Points[size_t(3 * segment)];
  return formula(along - float(segment), p[0], p[1], p[2], p[3]);
}

void UISplineText::BuildLUT() {
  constexpr float Last = LutResolution - 1;
  // The first entry stays 0. Each later one adds the straight distance between two points that are
  // 1/199 apart in t.
  for (size_t i = 1; i < _lengthLUT.size(); ++i)
    _lengthLUT[i] = _lengthLUT[i - 1] + Distance(GetPoint(float(i - 1) / Last), GetPoint(float(i) / Last));
}

float UISplineText::GetTByNormalizedDistance(float distance) const {
  const float total = _lengthLUT.back(), target = total * distance;
  if (total == 0) return distance;
  if (target <= 0) return 0;
  if (target >= total) return 1;
  // The checks above ensure that the target lies strictly between the first and last entries, so
  // there is an entry on either side of it. A target of 35 between 30 at index 9 and 40 at index
  // 10 gives 9.5 steps, so t is 9.5 / 199.
  const auto after = std::ranges::lower_bound(_lengthLUT, target);
  const float steps = float(after - _lengthLUT.begin() - 1) + InverseLerp(after[-1], after[0], target);
  return steps / (LutResolution - 1);
}

// Moves the glyphs, which the label has just placed on a straight line, onto the curve.
void UISplineText::UpdateTextOnCurve(UiText& label) {
  // The event is shared by all labels, so those of other objects are ignored.
  if (&label.Object() != &Object() || Points.size() < 4) return;
  if (label.IsRightToLeft()) return;  // the letters are joined, and would be separated
  BuildLUT();
  const Rect line = label.Bounds();
  if (line.Width() <= 0) return;
  for (TextGlyph& glyph : label.Glyphs()) {
    if (!glyph.Visible) continue;
    const Vec2 pivot{(glyph.Corners[0].X + glyph.Corners[2].X) / 2, glyph.Baseline};
    const float t = GetTByNormalizedDistance((pivot.X - line.Min.X) / line.Width());
    const Vec2 tangent = Normalized(GetTangent(t));
    // The tangent is zero where control points coincide, and the glyph then stays upright. `up` is
    // `along` turned by 90 degrees to the left.
    const Vec2 along = tangent == Vec2() ? Vec2{1, 0} : tangent, up{-along.Y, along.X};
    for (Vec2& corner : glyph.Corners) corner = GetPoint(t) + along * (corner.X - pivot.X) + up * (corner.Y - pivot.Y);
  }
}
