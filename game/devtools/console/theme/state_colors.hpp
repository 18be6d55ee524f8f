// Gives the graphic on its object a colour for each state of the widget that it belongs to.
#pragma once
#include "engine/tween/tweens.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class StateColors : public Component, public IShowsState {
 public:
  void SetColor(UiState state, Color color);  // fades in if the widget is in this state
  void SetChosen(bool chosen);                // looks selected without having the focus

  void OnEnabled() override { Show(0); }
  void ShowState(UiState state) override;
  void Describe(Fields& f) override;

 private:
  Color& ColorOf(UiState state);
  UiState Shown() const;
  void Show(double seconds);

  Color _normal, _hovered, _selected, _pressed, _disabled;
  float _fade = 0.1f;
  UiState _state = UiState::Normal;
  bool _isChosen = false;
  Tween _change;
};
