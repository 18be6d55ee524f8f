/*
 * Writes the remaining time about once a second until the fire time is reached, then swaps the two
 * holders. Each Initialize cancels the countdown before it, so they don't compete for the label. A
 * time that has already passed skips the loop and gives true at once.
 */
#include "game/ui/kit/widgets/ui_timer.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/text/countdown_text.hpp"

REGISTER_TYPE(UITimer);

void UITimer::Describe(Fields& f) {
  f("timerLabel", _timerLabel, Fill::Required);
  f("timerHolder", _timerHolder, Fill::Required);
  f("lastChanceHolder", _lastChanceHolder, Fill::Required);
}

Task<bool> UITimer::Initialize(DateTime utcFireTime) {
  if (!_dateTimeProvider) Construct(Facade::DateTimeProvider);
  _timerHolder->SetActive(true);
  _lastChanceHolder->SetActive(false);
  _canceller.Cancel();
  // The run keeps its own source, because the next call puts another one into _canceller.
  const CancelSource own = _canceller = CancelSource::Linked(this);
  while (_dateTimeProvider->UtcNow() < utcFireTime) {
    _timerLabel->SetText(CountdownText(utcFireTime - _dateTimeProvider->UtcNow()));
    if (!co_await Wait::Seconds(1, own, Clock::Unscaled).Quiet()) co_return false;
  }
  _timerHolder->SetActive(false);
  _lastChanceHolder->SetActive(true);
  co_return true;
}
