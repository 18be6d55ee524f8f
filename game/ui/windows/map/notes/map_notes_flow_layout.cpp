// Lays its children out from left to right, in as many rows as they need.
#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_layout_group.hpp"

class MapNotesFlowLayout : public UiLayoutGroup {
 public:
  LayoutSize MeasureX() override { return {.Min = Around(Axis::X), .Preferred = Around(Axis::X), .Max = Infinity}; }
  LayoutSize MeasureY() override {
    const float height = Arrange(false);
    return {.Min = height, .Preferred = height, .Max = height};
  }

  // Sets the widths already here, since the preferred heights of the children depend on them.
  void PlaceX() override {
    for (auto child : Items()) child->SetLength(Axis::X, WidthOf(*child));
  }
  void PlaceY() override { Arrange(true); }

  void Describe(Fields& f) override {
    UiLayoutGroup::Describe(f);
    f("spacing", _spacing);
  }

 private:
  float WidthOf(UiRect& child) const { return std::min(child.Wishes(Axis::X).Preferred, Room(Axis::X)); }

  float Arrange(bool apply) const {
    Vec2 at;
    float rowHeight = 0;
    for (auto child : Items()) {
      const Vec2 size{WidthOf(*child), child->Wishes(Axis::Y).Preferred};
      if (at.X > 0 && at.X + size.X > Room(Axis::X)) at = {0, at.Y + std::exchange(rowHeight, 0) + _spacing.Y};
      if (apply) {
        child->Place(Axis::X, Before(Axis::X) + at.X, size.X);
        child->Place(Axis::Y, Before(Axis::Y) + at.Y, size.Y);
      }
      rowHeight = std::max(rowHeight, size.Y);
      at.X += size.X + _spacing.X;
    }
    return at.Y + rowHeight + Around(Axis::Y);
  }

  Vec2 _spacing{15, 15};
};
REGISTER_TYPE(MapNotesFlowLayout);
