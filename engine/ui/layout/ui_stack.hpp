// Places children in a row from left to right, or in a column from top to bottom.
#pragma once
#include "engine/ui/layout/ui_layout_group.hpp"

// Along the stack, children get their preferred length. If there is too little space, they shrink towards their
// minimum. Space that is left over is shared in proportion to their flexible sizes. A child without a wish keeps its
// own length.
class UiStack : public UiLayoutGroup {
 public:
  Axis Direction() const { return _direction; }
  void SetDirection(Axis direction) { Change(_direction, direction); }
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Change(_spacing, spacing); }
  Vec2 Align() const { return _align; }  // 0: left or bottom, 1: right or top, if there is more room than needed
  void SetAlign(Vec2 align) { Change(_align, align); }
  void SetStretches(bool stretches) { Change(_stretches, stretches); }

  LayoutSize MeasureX() override { return Measure(Axis::X); }
  LayoutSize MeasureY() override { return Measure(Axis::Y); }
  void PlaceX() override { Place(Axis::X); }
  void PlaceY() override { Place(Axis::Y); }
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  LayoutSize Measure(Axis axis) const;
  void Place(Axis axis) const;
  void PlaceAlong(Axis axis) const;
  float GapAfter(size_t item) const;
  float Gaps() const;

  Axis _direction = Axis::Y;
  float _spacing = 0;
  Vec2 _align{0, 1};
  bool _stretches = true;
  bool _isRead = false;  // children are read like a sentence: right-to-left languages start on the right
};
