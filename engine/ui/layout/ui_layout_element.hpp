// Sets the size that its object asks for, overriding texts and groups on the object, or excludes it from the layout.
#pragma once
#include "engine/ui/ui_rect.hpp"

class UiLayoutElement : public Component, public ILayoutWish {
 public:
  Vec2 Min() const { return _min; }  // -1, here and below: no wish
  Vec2 Preferred() const { return _preferred; }
  Vec2 Max() const { return _max; }
  Vec2 Flexible() const { return _flexible; }  // weights by which stacks divide the room that is left
  void SetMin(Vec2 size) { Change(_min, size); }
  void SetPreferred(Vec2 size) { Change(_preferred, size); }
  void SetMax(Vec2 size) { Change(_max, size); }
  void SetFlexible(Vec2 shares) { Change(_flexible, shares); }

  // How far other controls stay away, so that no thumb gets this one by mistake. Stacks keep it between their children.
  Vec2 Apart() const { return _apart; }
  void SetApart(Vec2 distance) { Change(_apart, distance); }

  bool IsIgnored() const { return _isIgnored; }  // by the group above
  void SetIgnored(bool ignored) { Change(_isIgnored, ignored); }

  LayoutSize MeasureX() override { return {_min.X, _preferred.X, _max.X, _flexible.X}; }
  LayoutSize MeasureY() override { return {_min.Y, _preferred.Y, _max.Y, _flexible.Y}; }
  int LayoutPriority() const override { return 1; }

  void OnEnabled() override { Area().MarkLayout(); }
  void OnDisabled() override { Area().MarkLayout(); }
  void Describe(Fields& f) override {
    f("min", _min);
    f("preferred", _preferred);
    f("max", _max);
    f("flexible", _flexible);
    f("apart", _apart);
    f("ignored", _isIgnored);
  }

 private:
  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  template <class V> void Change(V& field, V value) {
    if (field == value) return;
    field = value;
    Area().MarkLayout();
  }
  Vec2 _min{-1, -1}, _preferred{-1, -1}, _max{-1, -1}, _flexible{-1, -1};
  Vec2 _apart;
  bool _isIgnored = false;
};
