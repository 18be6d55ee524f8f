/*
 * Measures and places the items of stacks and grids, one axis at a time. GatherItems picks the
 * children that take part; the measuring methods turn their wishes into a wish of the group, and
 * the placing methods divide the room that the group then has. A negative length in a wish means
 * that there is none. A grid needs its final width before its height is measured, because the
 * width can decide the number of columns.
 */
#include <numeric>

#include "engine/data/types.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/ui/layout/ui_fitter.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/layout/ui_stack.hpp"

REGISTER_TYPE(UiLayoutGroup);
REGISTER_TYPE(UiLayoutElement);
REGISTER_TYPE(UiFitter);
REGISTER_TYPE(UiStack);
REGISTER_TYPE(UiGrid);

namespace {
float PreferredOf(UiRect& item, Axis axis) {  // an item without a wish keeps its own length
  const LayoutSize wish = item.Wishes(axis);
  const float length = std::max(wish.Min, wish.Preferred);
  // Max limits the length but never pushes it below Min. A preferred 120 with Min 50 becomes 80
  // under a Max of 80, and 50 under a Max of 30.
  return length < 0 ? item.OwnLength(axis) : wish.Max < 0 ? length : std::min(length, std::max(wish.Max, wish.Min));
}
float LeastOf(UiRect& item, Axis axis) {
  const LayoutSize wish = item.Wishes(axis);
  // An item with only a preferred length may shrink to 0, while one without either wish doesn't
  // shrink at all.
  return wish.Min < 0 && wish.Preferred < 0 ? item.OwnLength(axis) : std::max(wish.Min, 0.f);
}
float ApartOf(const UiRect& item, Axis axis) {
  const auto element = item.Find<UiLayoutElement>();
  return !element || !element->Enabled() ? 0 : axis == Axis::X ? element->Apart().X : element->Apart().Y;
}
}  // namespace

void UiLayoutGroup::GatherItems() {
  _items.clear();
  for (Transform* child : Tf().Children()) {
    auto* rect = As<UiRect>(child);
    // Asks for the child's own state, so the list doesn't become empty when a parent is inactive.
    if (!rect || !rect->Object().ActiveSelf()) continue;
    auto element = rect->Find<UiLayoutElement>();
    if (!element || !element->Enabled() || !element->IsIgnored()) _items.push_back(rect);
  }
}

void UiFitter::Fit(bool width, bool height) {
  if (width == _width && height == _height) return;
  _width = width;
  _height = height;
  Area().MarkLayout();
}

void UiFitter::Apply(Axis axis) {
  const LayoutSize wish = Area().Wishes(axis);
  const float length = std::max(wish.Min, wish.Preferred);
  // Without a wish the area keeps its length.
  if ((axis == Axis::X ? _width : _height) && length >= 0) Area().SetLength(axis, length);
}

void UiStack::OnCreated() {
  // The reading direction can change with the language, and PlaceAlong mirrors the items by it.
  if (_isRead) Localisation::Changed.Add(this, [this] { Area().MarkLayout(); });
}

void UiStack::Describe(Fields& f) {
  UiLayoutGroup::Describe(f);
  f("direction", _direction);
  f("spacing", _spacing);
  f("align", _align);
  f("stretches", _stretches);
  f("isRead", _isRead);
}

// Adds lengths up along the direction and takes the largest across it. Items of 100 and 60 with a
// gap of 10 need 170 along and 100 across, plus the padding from Around. An empty stack wishes for
// that padding alone.
LayoutSize UiStack::Measure(Axis axis) const {
  LayoutSize sum{.Min = 0, .Preferred = 0};
  float flexible = 0;
  for (auto& item : Items()) {
    const float least = LeastOf(*item, axis), preferred = PreferredOf(*item, axis);
    const float share = std::max(item->Wishes(axis).Flexible, 0.f);
    if (axis == _direction) {
      sum.Min += least;
      sum.Preferred += preferred;
      flexible += share;
    } else {
      sum.Min = std::max(sum.Min, least);
      sum.Preferred = std::max(sum.Preferred, preferred);
      flexible = std::max(flexible, share);
    }
  }
  float extra = Around(axis);
  if (axis == _direction) extra += Gaps();
  sum.Min += extra;
  sum.Preferred += extra;
  if (flexible > 0) sum.Flexible = flexible;
  return sum;
}

void UiStack::Place(Axis axis) const {
  if (axis == _direction) {
    PlaceAlong(axis);
    return;
  }
  // Y is turned round: an _align.Y of 1 puts items at the start of the room, 0 at its end.
  const float room = Room(axis), align = axis == Axis::X ? _align.X : 1 - _align.Y;
  for (auto& item : Items()) {
    const LayoutSize wish = item->Wishes(axis);
    float length = _stretches || wish.Flexible > 0 ? room : std::min(PreferredOf(*item, axis), room);
    // Applies to stretched items as well; the room they then leave is divided by the alignment.
    if (wish.Max >= 0) length = std::min(length, wish.Max);
    item->Place(axis, Before(axis) + (room - length) * align, length);
  }
}

float UiStack::GapAfter(size_t item) const {
  if (item + 1 >= Items().size()) return 0;
  const float apart = std::max(ApartOf(*Items()[item], _direction), ApartOf(*Items()[item + 1], _direction));
  // The larger distance of the two neighbours replaces the spacing only if it is wider: with a
  // spacing of 8, 20 gives 20 and 4 gives 8. Without such a distance a negative spacing stays, so
  // items can overlap.
  return apart > 0 ? std::max(_spacing, apart) : _spacing;
}

float UiStack::Gaps() const {
  float gaps = 0;
  for (size_t item = 0; item < Items().size(); ++item) gaps += GapAfter(item);
  return gaps;
}

void UiStack::PlaceAlong(Axis axis) const {
  float least = 0, preferred = 0, shares = 0;
  for (auto& item : Items()) {
    least += LeastOf(*item, axis);
    preferred += PreferredOf(*item, axis);
    shares += std::max(item->Wishes(axis).Flexible, 0.f);
  }
  const float room = Room(axis) - Gaps();
  // All items grow from least to preferred by the same fraction. A room of 150 between 100 and 200
  // gives 0.5; below 100 they keep their least lengths and stick out. The test also avoids a
  // division by zero.
  const float growth = preferred > least ? Clamp01((room - least) / (preferred - least)) : 1;
  const float left = std::max(room - preferred, 0.f), align = axis == Axis::X ? _align.X : 1 - _align.Y;
  float at = Before(axis) + (shares > 0 ? 0 : left * align);
  const bool fromRight = _isRead && axis == Axis::X && Localisation::RunsFromRight();
  for (size_t i = 0; i < Items().size(); ++i) {
    UiRect& item = *Items()[i];
    float length = Lerp(LeastOf(item, axis), PreferredOf(item, axis), growth);
    // Spare room goes to flexible items by share: 90 left over for shares of 1 and 2 adds 30 and
    // 60. Alignment then has nothing left to move.
    if (shares > 0) length += left * std::max(item.Wishes(axis).Flexible, 0.f) / shares;
    // Mirrors the place within the whole width: in 300, an item of 50 at 10 goes to 240. The count
    // itself still runs from the left.
    item.Place(axis, fromRight ? Area().Length(axis) - at - length : at, length);
    at += length + GapAfter(i);
  }
}

void UiGrid::Describe(Fields& f) {
  UiLayoutGroup::Describe(f);
  f("cellSize", _cellSize);
  f("spacing", _spacing);
  f("columns", _columns);
  f("align", _align);
  f("fillsRows", _fillsRows);
}

int UiGrid::ColumnsNow() const {
  if (_columns > 0) return _columns;
  // The last column needs no spacing after it, so one is added to the room: 320 with cells of 100
  // and a spacing of 10 fits 3. The 0.01 keeps an exact fit from being rounded down, and the
  // result is at least 1 because callers divide by it.
  return std::max(1, FloorToInt((Room(Axis::X) + _spacing.X + 0.01f) / std::max(_cellSize.X + _spacing.X, 1.f)));
}

LayoutSize UiGrid::MeasureX() {
  const int count = int(Items().size()),
            most = _columns > 0 ? std::min(_columns, std::max(count, 1)) : std::max(count, 1);
  auto widthOf = [&](int columns) {
    return Around(Axis::X) + float(columns) * (_cellSize.X + _spacing.X) - _spacing.X;
  };
  // With free columns, the least is a single column and the preferred width holds all items in one
  // row: 100 and 540 for five such cells, without padding.
  return {.Min = widthOf(_columns > 0 ? most : 1), .Preferred = widthOf(most)};
}

LayoutSize UiGrid::MeasureY() {
  // Rounds up, so 7 items in 3 columns take 3 rows.
  const int columns = ColumnsNow(), rows = (int(Items().size()) + columns - 1) / columns;
  const float height = Around(Axis::Y) + std::max(float(rows) * (_cellSize.Y + _spacing.Y) - _spacing.Y, 0.f);
  return {.Min = height, .Preferred = height};
}

void UiGrid::PlaceX() {
  const int columns = ColumnsNow(), count = int(Items().size());
  const float spare = Room(Axis::X) - (float(std::min(columns, count)) * (_cellSize.X + _spacing.X) - _spacing.X);
  // The block moves as a whole, so a last row that isn't full still starts at the left edge of the
  // others.
  const float left = Before(Axis::X) + (_fillsRows ? 0 : spare * _align);
  int index = 0;
  for (auto& item : Items()) {
    // index - column is the first item of the row. With 7 items in 3 columns the last row holds
    // one, which gets the full width if rows are filled.
    const int column = index % columns, inRow = std::min(columns, count - (index - column));
    const float width = _fillsRows ? (Room(Axis::X) + _spacing.X) / float(inRow) - _spacing.X : _cellSize.X;
    item->Place(Axis::X, left + float(column) * (width + _spacing.X), width);
    ++index;
  }
}

void UiGrid::PlaceY() {
  const int columns = ColumnsNow();
  int index = 0;
  // Whole division gives the row: item 4 of 3 columns lies in row 1. The width must be the one
  // that PlaceX used, or the rows won't match.
  for (auto& item : Items())
    item->Place(Axis::Y, Before(Axis::Y) + float(index++ / columns) * (_cellSize.Y + _spacing.Y), _cellSize.Y);
}
