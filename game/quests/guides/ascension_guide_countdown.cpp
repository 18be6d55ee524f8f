#include "game/quests/guides/ascension_guide_countdown.hpp"

void AscensionGuideCountdown::Set(TimeSpan left) {
  _left = std::max(left, TimeSpan());
  const int64_t minutes = (_left.Ticks() + TimeSpan::TicksPerMinute - 1) / TimeSpan::TicksPerMinute;
  if (std::exchange(_minutes, minutes) != minutes) Changed.RaiseGuarded();
}

std::string AscensionGuideCountdown::Render(const Locale& locale) const {
  if (_minutes > 59) return LocString("Master", "Duration Hours Minutes", _minutes / 60, _minutes % 60).Resolve(locale);
  return LocString("Master", "Duration Minutes", _minutes).Resolve(locale);
}
