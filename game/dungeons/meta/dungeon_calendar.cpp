/*
 * Works out the dungeon day and its week from the synchronised clock, or else from the last day
 * stored as trusted. Reading does this anew on each call, and the other queries build on it. While
 * polling runs, LookAtTheClock compares a new reading with the last look and raises Changed if
 * they differ. SetCycle and SetDebugDate raise it themselves without touching _last, so the next
 * poll may raise it again for the same change.
 */
#include "game/dungeons/meta/dungeon_calendar.hpp"

#include "game/dungeons/meta/dungeon_trusted_date_store.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/server_time.hpp"

ClockReading DungeonCalendar::Reading() {
  if (!Facade::Storage || !Facade::DateTimeProvider) return {};
  const auto shifted = Facade::DateTimeProvider.As<IDateTimeProviderDebug>();
  const TimeSpan shift = shifted ? shifted->Offset() : TimeSpan();
  // The shift is taken off before the day is resolved and put back after it is stored: with a
  // shift of two days, 3 May is stored and 5 May is returned.
  const DateTime now = Facade::DateTimeProvider->Now() - shift;
  const bool synced = Facade::ServerDateTimeProvider && Facade::ServerDateTimeProvider->IsDateTimeSynchronized();

  const std::optional<DungeonDate> lastTrusted = DungeonTrustedDateStore::Date();
  ClockReading reading = TrustedClock::Resolve(synced ? std::optional(now) : std::nullopt, lastTrusted);
  if (TrustedClock::ShouldStore(reading, lastTrusted)) DungeonTrustedDateStore::SetDate(*reading.GenerationDate);

  // A shift by a developer is never stored, or he couldn't go back to the real day.
  if (shift != TimeSpan() && reading.GenerationDate) {
    reading.TrustedLocalNow = reading.TrustedLocalNow + shift;
    reading.GenerationDate = DungeonDate::FromDateTime(reading.TrustedLocalNow);
  }
  // Comes after the storing, so a debug day never gets into the save. IsTrusted stays as the clock
  // gave it.
  if (_debugDate) {
    reading.TrustedLocalNow = _debugDate->ToDateTime() + now.TimeOfDay();
    reading.GenerationDate = _debugDate;
  }
  return reading;
}

int DungeonCalendar::CycleIdOf(const ClockReading& reading) const {
  return reading.GenerationDate ? CycleMath::CycleId(*reading.GenerationDate, _cycle) : -1;
}

int DungeonCalendar::CurrentCycleId() { return CycleIdOf(Reading()); }

TimeSpan DungeonCalendar::UntilCycleReset() {
  const ClockReading reading = Reading();
  return reading.IsTrusted ? CycleMath::UntilCycleReset(reading.TrustedLocalNow, _cycle) : TimeSpan();
}

void DungeonCalendar::SetCycle(const CycleSettings& cycle) {
  if (cycle == _cycle) return;
  _cycle = cycle;
  Changed.RaiseGuarded();
}

void DungeonCalendar::SetDebugDate(bool enabled, DungeonDate date) {
  _debugDate = enabled && date.IsValid() ? std::optional(date) : std::nullopt;
  Changed.RaiseGuarded();
}

void DungeonCalendar::StartPolling() {
  // A second call while polling runs changes nothing. After StopPolling, a new source is made,
  // since a cancelled one would end Poll at once.
  if (_polling && !_polling.Cancelled()) return;
  _polling = CancelSource::Linked(this);
  Poll(_polling).Detach();
}

void DungeonCalendar::StopPolling() { _polling.Cancel(); }

Task<> DungeonCalendar::Poll(CancelToken token) {
  while (!token.Cancelled()) {
    Guarded(this, [&] { LookAtTheClock(); });  // an error doesn't end the polling
    co_await Wait::Seconds(PollInterval, token, Clock::Real);
  }
}

void DungeonCalendar::LookAtTheClock() {
  const ClockReading reading = Reading();
  // The first look always differs from the initial _last, which has no date but cycle 0: without a
  // date the cycle is -1 here.
  const Look now{reading.IsTrusted, reading.GenerationDate, CycleIdOf(reading)};
  if (now == _last) return;
  _last = now;
  Changed.RaiseGuarded();
}
