// The tabs of the console's window: the log, and the dashboard. It opens with the tab that was shown last.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class UiToggle;
class UiToggleGroup;

class ConsoleTabs : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void UpdateTabs();
  Ref<UiToggleGroup> _group;
  Ref<UiToggle> _console, _dashboard;
  std::vector<Ref<SceneObject>> _consoleObjects, _dashboardObjects;
};
