// A switch that shows and writes a saved yes or no.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class UiToggle;

class WindowSettingsToggle : public Component {
 public:
  void Subscribe(IObservableProperty<bool>& prop);  // in place of what it showed before

  void Describe(Fields& f) override;

 private:
  Task<> ShowOnceEntered();
  void Show(bool on, bool isFirst);

  Ref<UiToggle> _toggle;
  std::vector<Ref<SceneObject>> _on, _off;  // their animations bring in the look of each state

  Ref<IObservableProperty<bool>> _prop;
  Subscription _follows, _writes;
};
