// Shows the hero's pools and the icon of his heavy attack.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UIHealthBar;
class UIMasterySkillsSlotsSelectionPanel;

// Facade::UIControls refers to it from its first frame on.
class UIControls : public Component {
 public:
  enum class StaminaBarState { Normal, LastUse, Exhausted };

  UIHealthBar& HealthBar() const { return *_healthBar; }
  UIMasterySkillsSlotsSelectionPanel& SlotsPanel() const { return *_slotsPanel; }  // shared by this HUD's skill slots

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void FollowStamina();
  void FollowEnergyShield();
  void FollowWeapons();
  void UpdateStaminaExhaustion();
  void UpdateHealthWidth();
  void UpdateOverflowWidth();
  void LeftArmChanged();

  Ref<UIHealthBar> _healthBar, _staminaBar, _manaBar, _energyShieldBar, _energyShieldOverflow;
  Ref<SceneObject> _iconHeavyAttack, _iconAim;
  Ref<UIMasterySkillsSlotsSelectionPanel> _slotsPanel;
  std::optional<StaminaBarState> _staminaBarState;
};
