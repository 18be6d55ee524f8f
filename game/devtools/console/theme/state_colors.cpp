/*
 * Tints the graphic beside it by the widget's state. The state and the chosen flag are stored
 * apart and combined in Shown, so clearing the flag brings back the state's own colour. Changes
 * made before the component runs are just stored, and OnEnabled applies them without a fade.
 */
#include "game/devtools/console/theme/state_colors.hpp"

REGISTER_TYPE(StateColors);

void StateColors::Describe(Fields& f) {
  f("normal", _normal);
  f("hovered", _hovered);
  f("selected", _selected);
  f("pressed", _pressed);
  f("disabled", _disabled);
  f("fade", _fade);
}

Color& StateColors::ColorOf(UiState state) {
  Color* const colors[]{&_normal, &_hovered, &_selected, &_pressed, &_disabled};
  return *colors[int(state)];
}

// Being chosen overrides Normal and Hovered, but a pressed or disabled widget keeps the colour of
// that state.
UiState StateColors::Shown() const { return _isChosen && _state < UiState::Selected ? UiState::Selected : _state; }

void StateColors::SetColor(UiState state, Color color) {
  if (std::exchange(ColorOf(state), color) != color && Running() && state == Shown()) Show(_fade);
}

void StateColors::SetChosen(bool chosen) {
  if (std::exchange(_isChosen, chosen) != chosen && Running()) Show(_fade);
}

void StateColors::ShowState(UiState state) {
  _state = state;
  if (Running()) Show(_fade);
}

void StateColors::Show(double seconds) {
  auto graphic = Find<UiGraphic>();
  if (!graphic) return;
  // A fade still under way would go on writing its own tint over the new one.
  _change.Kill();
  const Color to = ColorOf(Shown());
  if (seconds <= 0)
    graphic->SetTint(to);
  else
    _change = Tweens::Value(this, graphic->Tint(), to, seconds, [graphic](Color now) {
                graphic->SetTint(now);
              }).On(Clock::Unscaled);
}
