// Controls side by side in rows, as many as fit; those of a row share what room is left.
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
  std::vector<size_t> _rowEnds;  // the index behind each row's last control
};
