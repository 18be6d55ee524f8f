// Bends the text of its object along a curve of cubic Bézier segments.
#pragma once
#include <array>
#include <vector>

#include "engine/scene/component.hpp"

class UiText;

// The letters are spread over the whole length of the curve, in the same proportions as on the straight line.
class UISplineText : public Component {
 public:
  std::vector<Vec2> Points;  // the start, then three points for each segment; fewer than four are replaced by an S
  void SetCurveDirty();      // call it after changing Points

  int CurveCount() const { return (int(Points.size()) - 1) / 3; }
  Vec2 GetPoint(float t) const;  // `t` is from 0 to 1 over all segments
  Vec2 GetTangent(float t) const;
  float GetTByNormalizedDistance(float distance) const;

  static Vec2 CalculateCubicBezierPoint(float t, Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3);
  static Vec2 CalculateCubicBezierTangent(float t, Vec2 p0, Vec2 p1, Vec2 p2, Vec2 p3);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override { f("points", Points); }

 private:
  static constexpr int LutResolution = 200;
  Vec2 OnSegment(float t, Vec2 (*formula)(float, Vec2, Vec2, Vec2, Vec2)) const;
  void BuildLUT();
  void UpdateTextOnCurve(UiText& label);

  std::array<float, LutResolution> _lengthLUT{};  // the length of the curve up to evenly spaced values of t
};
