// Arranges controls in rows, each with as many as fit. The controls of a row share its remaining width, or only a part
// of it if they need less than two thirds of the row.
#pragma once
#include "engine/ui/layout/ui_layout_group.hpp"

class DashboardLayout : public UiLayoutGroup {
 public:
  LayoutSize MeasureX() override { return {}; }
  void PlaceX() override;
  LayoutSize MeasureY() override;
  void PlaceY() override;
  void Describe(Fields& f) override;

 private:
  void FormRows();
  std::span<const Ref<UiRect>> Row(size_t index) const;
  float HeightOf(std::span<const Ref<UiRect>> row) const;

  float _spacing = 15;
  std::vector<size_t> _rowEnds;  // for each row, the index after its last control
};
