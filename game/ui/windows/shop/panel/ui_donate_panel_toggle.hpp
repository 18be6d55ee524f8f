// The tab of a page of the shop panel. Its badge counts the page's alerts.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class DonatePanelPage;
class UiToggle;

class UIDonatePanelToggle : public Component, public IAlertSource {
 public:
  UiToggle& Toggle() const { return *_toggle; }
  void SetPage(DonatePanelPage& page);
  int Count() const override;
  void UpdateCount() { Updated.Raise(); }
  void UpdateUI(bool isOn);

  void OnCreated() override;
  void OnEnabled() override { ScheduleCount(); }
  void Describe(Fields& f) override;

 private:
  void ScheduleCount();

  Ref<UiToggle> _toggle;
  Ref<SceneObject> _selected, _normal, _active;
  Ref<DonatePanelPage> _page;
};
