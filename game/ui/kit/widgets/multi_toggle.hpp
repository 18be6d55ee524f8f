// A toggle for several things at once, with the states off, on and mixed.
#pragma once
#include "engine/scene/component.hpp"

class UiButton;

// A press doesn't change the state. It raises WantsOn or WantsOff, and the owner sets the new state.
class MultiToggle : public Component {
 public:
  enum class States { Off, On, Mixed };
  struct StateChangedEventArgs {
    States OldState, NewState;
    friend bool operator==(StateChangedEventArgs, StateChangedEventArgs) = default;
  };

  Event<> WantsOn, WantsOff;
  Event<StateChangedEventArgs> StateChanged;

  States State() const { return _state; }
  void SetState(States value);
  void SetStateWithoutNotify(States value);
  UiButton& Button() const { return *_button; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _on, _mixed;
  States _state = States::Off;
};
