#include "game/ui/kit/widgets/multi_toggle.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"

REGISTER_TYPE(MultiToggle);

void MultiToggle::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("on", _on, Fill::Required);
  f("mixed", _mixed, Fill::Required);
  f("state", _state);
}

void MultiToggle::OnCreated() {
  SetStateWithoutNotify(_state);
  _button->Clicked.Add(this, [this] { (_state == States::On ? WantsOff : WantsOn).RaiseGuarded(); });
}

void MultiToggle::SetState(States value) {
  const States before = _state;
  if (value == before) return;
  SetStateWithoutNotify(value);
  StateChanged.RaiseGuarded({before, value});
}

void MultiToggle::SetStateWithoutNotify(States value) {
  _state = value;
  _on->SetActive(value == States::On);
  _mixed->SetActive(value == States::Mixed);
}
