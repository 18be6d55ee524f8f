/*
 * Shares the width that the cells leave free among the gaps between them. It looks each late
 * frame, but sets the spacing only after the viewport's width or the number of active cells has
 * changed.
 */
#include "game/ui/windows/dungeons/parts/ui_grid_fill_spacing.hpp"

#include <algorithm>

#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/ui_rect.hpp"

REGISTER_TYPE(UIGridFillSpacing);

void UIGridFillSpacing::Describe(Fields& f) {
  f("grid", _grid, Fill::Child);
  f("viewport", _viewport, Fill::Required);
  f("minSpacing", _minSpacing);
  f("maxSpacing", _maxSpacing);
}

void UIGridFillSpacing::OnLateFrame() {
  if (!_grid || !_viewport) return;
  const float width = _viewport->Length(Axis::X);
  const int count =
      int(std::ranges::count_if(_grid->Tf().Children(), [](const auto& cell) { return cell->Object().ActiveSelf(); }));
  if (width == _width && count == _count) return;
  _width = width;
  _count = count;
  // A single cell has no gap, and the division below would be by zero.
  if (count <= 1) return;
  const Vec4 padding = _grid->Padding();
  // Without padding, 4 cells of 200 in a width of 1000 leave 200 for 3 gaps, about 67 each.
  const float free = width - padding.X - padding.Z - _grid->CellSize().X * float(count);
  _grid->SetSpacing({std::clamp(free / float(count - 1), _minSpacing, _maxSpacing), _grid->Spacing().Y});
}
