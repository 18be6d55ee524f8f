/*
 * Breaks the controls into rows by their least widths, then spreads each row over its width.
 * PlaceX calls FormRows, which fills _rowEnds; MeasureY and PlaceY only read those ends, so PlaceX
 * has to run before them.
 */
#include "game/devtools/dashboard/dashboard_layout.hpp"

REGISTER_TYPE(DashboardLayout);

namespace {
// A row whose controls need less than MostlyEmpty of its width keeps KeptFree of the rest empty, at its end.
constexpr float KeptFree = 0.7f, MostlyEmpty = 2 / 3.f;

// Share is at least 1, so the sum by which PlaceX divides can't be zero for a row with controls.
struct Widths {
  float Least, Preferred, Share;
  explicit Widths(UiRect& item) {
    const LayoutSize wish = item.Wishes(Axis::X);
    Least = std::max(wish.Min, 0.f);
    Preferred = std::max(Least, wish.Preferred);
    Share = std::max(wish.Flexible, 1.f);
  }
};
}  // namespace

void DashboardLayout::Describe(Fields& f) {
  UiLayoutGroup::Describe(f);
  f("spacing", _spacing);
}

std::span<const Ref<UiRect>> DashboardLayout::Row(size_t index) const {
  const size_t first = index == 0 ? 0 : _rowEnds[index - 1];
  return Items().subspan(first, _rowEnds[index] - first);
}

void DashboardLayout::FormRows() {
  _rowEnds.clear();
  float taken = 0;
  for (size_t i = 0; i < Items().size(); ++i) {
    const float least = Widths(*Items()[i]).Least;
    // The first control never ends a row, as that row would be empty. With 500 of room, a spacing
    // of 15 and controls of 162, two take 354 and the third would reach 516, so it opens the next
    // row.
    if (i > 0 && taken + least > Room(Axis::X)) {
      _rowEnds.push_back(i);
      taken = 0;
    }
    taken += least + _spacing;
  }
  if (!Items().empty()) _rowEnds.push_back(Items().size());
}

void DashboardLayout::PlaceX() {
  FormRows();
  for (size_t i = 0; i < _rowEnds.size(); ++i) {
    const auto row = Row(i);
    const float room = Room(Axis::X) - _spacing * float(row.size() - 1);
    float least = 0, shares = 0;
    for (auto& item : row) {
      least += Widths(*item).Least;
      shares += Widths(*item).Share;
    }
    // In a room of 600, controls that need 300 are below the limit of 400, so 210 of the spare 300
    // stays empty and 90 is shared out.
    const float kept = least < room * MostlyEmpty ? (room - least) * KeptFree : 0;
    float x = Before(Axis::X);
    for (auto& item : row) {
      const Widths widths(*item);
      const float width =
          (room - least - kept) * widths.Share / shares + std::max(std::min(room, widths.Preferred), widths.Least);
      item->Place(Axis::X, x, width);
      x += width + _spacing;
    }
  }
}

float DashboardLayout::HeightOf(std::span<const Ref<UiRect>> row) const {
  float height = 0;
  for (auto& item : row) height = std::max(height, item->Wishes(Axis::Y).Min);
  return height;
}

LayoutSize DashboardLayout::MeasureY() {
  float height = Before(Axis::Y);
  for (size_t i = 0; i < _rowEnds.size(); ++i) height += HeightOf(Row(i)) + _spacing;
  return {.Min = height, .Preferred = height};
}

void DashboardLayout::PlaceY() {
  float y = Before(Axis::Y);
  for (size_t i = 0; i < _rowEnds.size(); ++i) {
    // Controls of a row start at the same y and keep their own heights; the tallest decides where
    // the next row starts.
    for (auto& item : Row(i)) item->Place(Axis::Y, y, std::max(item->Wishes(Axis::Y).Min, 0.f));
    y += HeightOf(Row(i)) + _spacing;
  }
}
