// The root of the HUD, with the buttons that open windows. A button is hidden until the hero may use it.
#pragma once
#include "engine/scene/component.hpp"
#include "game/app/gameplay/gameplay.hpp"

class UiButton;

// The other widgets of the template "Hud" don't get their data from it.
class UIHud : public Component, public IHud {
 public:
  Task<> PreloadWindowsForButtons() override { co_return; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowServicesInitialization();
  void BindButtons();
  void ShowUnlockedButtons();

  Ref<UiButton> _openEquipment, _openInventory, _openMenu, _openQuests, _openMap, _openMasteries, _teleport;
  Ref<UiButton> _switchMainHand, _switchSecondaryHand;  // for layouts whose hand slots have no switch of their own
  Ref<SceneObject> _serviceInitializationLoading;
};
