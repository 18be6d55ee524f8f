#include "game/ui/kit/widgets/lock_button_timer.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(LockButtonTimer);

void LockButtonTimer::Describe(Fields& f) {
  f("button", _button);
  f("label", _label, Fill::Child);
  f("durationInSeconds", _durationInSeconds);
}

void LockButtonTimer::Initialize(std::optional<int> seconds) {
  if (std::exchange(_initialized, true)) return;
  if (!_button) {
    Object().SetActive(false);
    return;
  }
  _durationInSeconds = seconds.value_or(_durationInSeconds);
  CountDown().Detach();
}

Task<> LockButtonTimer::CountDown() {
  _button->SetInteractable(false);
  for (int left = _durationInSeconds; left >= 0; --left) {
    _label->SetText(std::to_string(left));
    co_await Wait::Seconds(1, this);
  }
  _button->SetInteractable(true);
  Object().SetActive(false);
}
