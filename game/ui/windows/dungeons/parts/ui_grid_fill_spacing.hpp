// Spreads the cells of a grid over the width of its viewport.
#pragma once
#include "engine/scene/component.hpp"

class UiGrid;
class UiRect;

class UIGridFillSpacing : public Component {
 public:
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiGrid> _grid;
  Ref<UiRect> _viewport;
  float _minSpacing = 30, _maxSpacing = 140;
  float _width = -1;
  int _count = -1;
};
