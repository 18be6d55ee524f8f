// A switch that shows and changes a saved bool.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UiToggle;

class WindowSettingsToggle : public Component {
 public:
  void Subscribe(IObservableProperty<bool>& prop);  // replaces the previous binding

  void Describe(Fields& f) override;

 private:
  Task<> ShowOnceEntered();
  void Show(bool on, bool isFirst);

  Ref<UiToggle> _toggle;
  std::vector<Ref<SceneObject>> _on, _off;  // their animations show and hide the look of each state

  Ref<IObservableProperty<bool>> _prop;
  Subscription _follows, _writes;
};
