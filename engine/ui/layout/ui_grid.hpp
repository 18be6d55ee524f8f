// Places children in cells of equal size, row by row from the upper left corner.
#pragma once
#include "engine/ui/layout/ui_layout_group.hpp"

class UiGrid : public UiLayoutGroup {
 public:
  Vec2 CellSize() const { return _cellSize; }
  void SetCellSize(Vec2 size) { Change(_cellSize, size); }
  Vec2 Spacing() const { return _spacing; }
  void SetSpacing(Vec2 spacing) { Change(_spacing, spacing); }
  int Columns() const { return _columns; }  // 0: as many as fit
  void SetColumns(int columns) { Change(_columns, columns); }
  float Align() const { return _align; }  // where the whole block lies: 0 left, 1 right
  void SetAlign(float align) { Change(_align, align); }

  LayoutSize MeasureX() override;
  LayoutSize MeasureY() override;
  void PlaceX() override;
  void PlaceY() override;
  void Describe(Fields& f) override;

 private:
  int ColumnsNow() const;
  Vec2 _cellSize{100, 100}, _spacing;
  int _columns = 0;
  float _align = 0;
  bool _fillsRows = false;  // the children of each row share its whole width, even if the last row has fewer
};
