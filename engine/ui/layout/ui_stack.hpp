// Children in a row from left to right, or in a column from above.
#pragma once
#include "engine/ui/layout/ui_layout_group.hpp"

// They get the length that they prefer, shrink towards their least when there is too little room, and share what is
// left over by their flexible sizes. One that wishes nothing has its own length.
class UiStack : public UiLayoutGroup {
 public:
  Axis Direction() const { return _direction; }
  void SetDirection(Axis direction) { Change(_direction, direction); }
  float Spacing() const { return _spacing; }
  void SetSpacing(float spacing) { Change(_spacing, spacing); }
  Vec2 Align() const { return _align; }  // from 0, left and lower, to 1: where they stand in more room than they need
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
  bool _isRead = false;  // one after the other, like a sentence: a language that runs from the right turns their order
};
