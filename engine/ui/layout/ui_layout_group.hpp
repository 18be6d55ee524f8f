// The base of components that place the children of their object by rules.
#pragma once
#include <span>
#include <vector>

#include "engine/ui/ui_rect.hpp"

// An update calls MeasureX, PlaceX, MeasureY and PlaceY, in this order, but skips those that aren't needed. Each can
// ask the children for their wishes along its own axis.
class UiLayoutGroup : public Component, public ILayoutWish {
 public:
  Vec4 Padding() const { return _padding; }  // left, lower, right, upper
  void SetPadding(Vec4 padding) { Change(_padding, padding); }
  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }

  // The active children that take part, in their order.
  std::span<const Ref<UiRect>> Items() const { return _items; }

  virtual void PlaceX() = 0;
  virtual void PlaceY() = 0;

  void OnEnabled() override { Area().MarkLayout(); }
  void OnDisabled() override { Area().MarkLayout(); }
  void Describe(Fields& f) override { f("padding", _padding); }

 protected:
  float Before(Axis axis) const { return axis == Axis::X ? _padding.X : _padding.W; }  // at the left or upper edge
  float Around(Axis axis) const { return axis == Axis::X ? _padding.X + _padding.Z : _padding.Y + _padding.W; }
  float Room(Axis axis) const { return Area().Length(axis) - Around(axis); }
  template <class V> void Change(V& field, V value) {
    if (field == value) return;
    field = value;
    Area().MarkLayout();
  }

 private:
  friend class LayoutPass;
  void GatherItems();
  Vec4 _padding;
  std::vector<Ref<UiRect>> _items;
};
