// What the player sees while the hero defends something: the time that is left, and the health of the thing.
#pragma once
#include "engine/scene/component.hpp"

class HealthBase;
class UIHealthBar;
class UILocalizedLabel;
class UiSlider;

class DefendChallengeGUI : public Component {
 public:
  void ObserveHealth(HealthBase& health);
  void UpdateTimerUI(int remainingSeconds, int fullSeconds);

  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _timeLeft;
  Ref<UIHealthBar> _healthBar;
  Ref<UiSlider> _timerSlider;  // the share of the time that is left
};
