#include "engine/ui/widgets/ui_recycler.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"

REGISTER_TYPE(UiRecycler);
REGISTER_TYPE(IListSource);

void UiRecycler::Describe(Fields& f) {
  f("prototype", Prototype);
  f("columns", Columns);
  f("spacing", Spacing);
  f("padding", Padding);
}

Task<> UiRecycler::Initialise(Ref<IListSource> source) {
  _source = source;
  _scroll = Find<UiScroll>();
  _isDisposed = false;
  return Reload();
}

Task<> UiRecycler::Reload() {
  _isStale = true;
  Arrange();
  co_return;
}

void UiRecycler::Dispose() {
  for (auto& cell : std::exchange(_cells, {}))
    if (cell.Area) cell.Area->Object().Destroy();
  _first = 0;
  _last = -1;
  _count = 0;
  _source = nullptr;
  _isDisposed = true;
}

int UiRecycler::ColumnsNow() const {
  if (Columns > 0) return Columns;
  const float room = _scroll->Content()->Length(Axis::X) - Padding.X - Padding.Z;
  return std::max(1, FloorToInt((room + Spacing.X + 0.01f) / std::max(Prototype->Length(Axis::X) + Spacing.X, 1.f)));
}

void UiRecycler::Arrange() {
  UiRect* content = _scroll ? _scroll->Content() : nullptr;
  if (!_source || !content || !Prototype) return;
  const float step = std::max(Prototype->Length(Axis::Y) + Spacing.Y, 1.f);
  const int columns = ColumnsNow();
  if (const Vec2 size = _scroll->Viewport().Size(); std::exchange(_viewSize, size) != size) _isStale = true;
  if (_isStale) {
    _count = std::max(_source->Count(), 0);
    const int rows = (_count + columns - 1) / columns;
    content->SetLength(Axis::Y, Padding.W + Padding.Y + std::max(float(rows) * step - Spacing.Y, 0.f));
    _scroll->SetPosition(Axis::Y,
                         _scroll->Overflow().Y > 0 ? Clamp01(_scroll->Position().Y) : 1);  // the list may have shrunk
  }
  const Rect view = _scroll->Viewport().In(*content);
  const float top = content->LocalRect().Max.Y - Padding.W;
  const int first = std::clamp(FloorToInt((top - view.Max.Y) / step) * columns, 0, _count);
  const int last = std::clamp((FloorToInt((top - view.Min.Y) / step) + 1) * columns, first, _count) - 1;
  if (first != _first || last != _last || _isStale) Show(first, last);
}

void UiRecycler::Show(int first, int last) {
  const bool anew = std::exchange(_isStale, false);
  _first = first;
  _last = last;
  const SceneObject* focus = UiEvents::Current() ? UiEvents::Current()->Selected() : nullptr;
  for (auto& cell : _cells) {
    const bool hasFocus = focus && cell.Area && focus->Tf().IsUnder(*cell.Area);
    if (cell.Index >= _count || (!hasFocus && (cell.Index < first || cell.Index > last))) cell.Index = -1;
  }
  for (size_t i = 0; anew && i < _cells.size(); ++i)
    if (_cells[i].Index >= 0 && _cells[i].Area) Bind(_cells[i], _cells[i].Index);
  for (int index = first; index <= last && !_isDisposed; ++index)
    if (!CellOf(index)) Bind(FreeCell(), index);
  for (auto& cell : _cells)
    if (cell.Index < 0 && cell.Area) cell.Area->Object().SetActive(false);
}

void UiRecycler::Bind(Cell& cell, int index) {
  const Vec2 size = Prototype->Size(), step = size + Spacing;
  const int columns = ColumnsNow();
  const Ref<UiRect> area = cell.Area;
  cell.Index = index;
  area->Place(Axis::X, Padding.X + float(index % columns) * step.X, size.X);
  area->Place(Axis::Y, Padding.W + float(index / columns) * step.Y, size.Y);
  area->Object().SetActive(true);
  if (_source && area) Guarded(this, [&] { _source->Bind(area->Object(), index); });
}

UiRecycler::Cell& UiRecycler::FreeCell() {
  for (auto& cell : _cells)
    if (cell.Index < 0 && cell.Area) return cell;
  UiRect& made = Clone(*Prototype, Place::Under(*_scroll->Content()));
  return _cells.emplace_back(&made, -1);
}

SceneObject* UiRecycler::CellOf(int index) const {
  for (auto& cell : _cells)
    if (cell.Index == index && cell.Area) return &cell.Area->Object();
  return nullptr;
}

void UiRecycler::OnLateFrame() {
  Arrange();
  if (_toReveal) Reveal(*_toReveal);
}

void UiRecycler::Reveal(int index) {
  _toReveal.reset();
  if (!_source || !_scroll || !Prototype || index < 0) return;
  if (_scroll->Viewport().Length(Axis::Y) < Prototype->Length(Axis::Y)) {  // the view hasn't been laid out yet
    _toReveal = index;
  } else if (const SceneObject* cell = CellOf(index)) {
    _scroll->ScrollTo(*cell->Find<UiRect>(), Padding.W);
    Arrange();
  } else {
    ScrollTo(index);
  }
}

void UiRecycler::ScrollTo(int index) {
  UiRect* content = _scroll ? _scroll->Content() : nullptr;
  if (!_source || !content || !Prototype || index < 0 || index >= _count) return;
  const float step = Prototype->Length(Axis::Y) + Spacing.Y, room = _scroll->Overflow().Y;
  if (room <= 0) return;
  // Scrolls the item's row to the middle of the view, or as far as the ends of the list allow.
  const float row = Padding.W + float(index / ColumnsNow()) * step + step / 2;
  _scroll->SetPosition(Axis::Y, 1 - Clamp01((row - _scroll->Viewport().Length(Axis::Y) / 2) / room));
  Arrange();
}
