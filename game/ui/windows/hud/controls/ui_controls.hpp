// Keeps the hero's pools and the icon of his heavy attack on the screen.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UIHealthBar;
class UIMasterySkillsSlotsSelectionPanel;

// The scene's is Facade::UIControls, from its first frame on.
class UIControls : public Component {
 public:
  enum class StaminaBarState { Normal, LastUse, Exhausted };

  UIHealthBar& HealthBar() const { return *_healthBar; }
  UIMasterySkillsSlotsSelectionPanel& SlotsPanel() const { return *_slotsPanel; }  // of all skill slots below it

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
