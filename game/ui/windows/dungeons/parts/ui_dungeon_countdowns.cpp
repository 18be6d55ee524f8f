/*
 * Shows the time until the next dungeon week, refreshed each second while enabled and at once when
 * the calendar changes. It raises Elapsed when that time runs out.
 */
#include "game/ui/windows/dungeons/parts/ui_dungeon_countdowns.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"

REGISTER_TYPE(UIDungeonCountdowns);

bool UIDungeonCountdowns::Countdown::Set(Ref<UILocalizedLabel> label, TimeSpan left) {
  if (!label) return false;
  // True only on the step from above zero to zero or less: 1 second, then 0 gives true, another 0
  // gives false. The first call has no earlier value and can't elapse.
  const bool elapsed = left <= TimeSpan() && _last && *_last > TimeSpan();
  _last = left;

  const bool days = left.Days() >= 1;
  if (days) {
    _days = left.Days();
    _hours = left.Hours();
  } else {
    _clock = CountdownText(left);
  }
  // The label is subscribed anew only if it is another one or the text changes form, as when 1 day
  // turns into 23:59:59.
  if (_showsDays == days && _boundLabel == label) return elapsed;
  _showsDays = days;
  _boundLabel = label;
  label->Subscribe(DungeonUIText::Key(
      _entry, days ? LocArg(DungeonUIText::Key("Dungeon Duration Days", _days, _hours)) : LocArg(_clock)));
  return elapsed;
}

void UIDungeonCountdowns::Describe(Fields& f) {
  f("newDungeon", _newDungeon, Fill::Required);
  f("synced", _synced);
  f("unsynced", _unsynced);
}

void UIDungeonCountdowns::OnEnabled() {
  if (const auto calendar = DungeonServices::Calendar)
    _calendarChanges = calendar->Changed.Subscribe(this, &UIDungeonCountdowns::Refresh);
  _loop = CancelSource::Linked(this);
  RefreshEachSecond(_loop).Detach();
}

void UIDungeonCountdowns::OnDisabled() {
  _calendarChanges = nullptr;
  _loop.Cancel();
}

Task<> UIDungeonCountdowns::RefreshEachSecond(CancelToken token) {
  // The first refresh comes at once, not after a second. The loop ends when OnDisabled cancels the
  // token.
  do Refresh();
  while (co_await Wait::Seconds(1, token, Clock::Unscaled).Quiet());
}

void UIDungeonCountdowns::Refresh() {
  const auto calendar = DungeonServices::Calendar;
  const bool isTrusted = calendar && calendar->Reading().IsTrusted;
  if (_synced) _synced->SetActive(isTrusted);
  if (_unsynced) _unsynced->SetActive(!isTrusted);
  // An untrusted time isn't passed on, so it can't raise Elapsed.
  if (isTrusted && _newDungeonIn.Set(_newDungeon, calendar->UntilCycleReset())) Elapsed.RaiseGuarded();
}
