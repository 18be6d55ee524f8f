// Fades its object while the widget at or above it isn't interactable.
#pragma once
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiDimmer : public Component, public IShowsState {
 public:
  float Alpha = 0.45f;
  void ShowState(UiState state) override {
    Object().FindOrAdd<UiGroup>().SetAlpha(state == UiState::Disabled ? Alpha : 1);
  }
  void Describe(Fields& f) override { f("alpha", Alpha); }
};
