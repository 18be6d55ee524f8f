// A panel, button or frame of the theme.
#pragma once
#include "engine/core/name.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiShape : public UiGraphic, public IShowsState {
 public:
  Name Style() const { return _style; }
  void SetStyle(Name style);

  void BuildMesh(UiDrawing& mesh) override;
  void ShowState(UiState state) override;
  void Validate(Checker& check) const override;
  void Describe(Fields& f) override;

 private:
  Name _style;
  UiState _state = UiState::Normal;
};
