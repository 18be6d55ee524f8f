/*
 * Shows the state of a defence that others feed to it. ObserveHealth is called once and then
 * follows the health by itself, while UpdateTimerUI has to be called for each new time.
 */
#include "game/dungeons/defence/defend_challenge_gui.hpp"

#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/combat/health/health_base.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"

REGISTER_TYPE(DefendChallengeGUI);

void DefendChallengeGUI::ObserveHealth(HealthBase& health) {
  // Set by hand once, since the listener only reports later changes.
  _healthBar->SetValue(health.NormalizedValue());
  health.ValueChanged.Add(
      this, [this](const HpChangedEventArgs& change) { _healthBar->SetValue(change.Sender->NormalizedValue()); });
}

// With 89 of 90 seconds left, the slider stands at about 0.99 and the text is 01:29. `fullSeconds`
// must not be 0, as it is the divisor.
void DefendChallengeGUI::UpdateTimerUI(int remainingSeconds, int fullSeconds) {
  constexpr int Minute = 60;
  _timerSlider->SetValue(float(remainingSeconds) / float(fullSeconds));
  _timeLeft->Subscribe({"Master", "Time Left",
                        fmt::format("{:02}:{:02}", remainingSeconds / Minute % Minute, remainingSeconds % Minute)});
}

void DefendChallengeGUI::Describe(Fields& f) {
  f("timeLeft", _timeLeft, Fill::Required);
  f("healthBar", _healthBar, Fill::Required);
  f("timerSlider", _timerSlider, Fill::Required);
}
