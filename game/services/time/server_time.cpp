/*
 * Keeps a clock that is set once from the network and then advances with the real-time clock.
 * SynchronizeAsync repeats the derived class's GetNetworkTime until it returns a time; OnSuccess
 * stores that time together with the clock's reading, and UtcNow adds what has passed since. The
 * offset for local time is kept in the preferences.
 */
#include "game/services/time/server_time.hpp"

#include <ctime>

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "engine/platform/preferences.hpp"

namespace {
constexpr std::string_view TimeZoneCached = "NTPTimeDateTimeProvider-TimeZoneCached",
                           TimeZoneOffsetHours = "NTPTimeDateTimeProvider-TimeZoneHours";

constexpr int FarthestZone = 14;  // in hours; the zone of Kiritimati

int BaseOffsetHours() {  // the device's time zone, without summer time
  tzset();
  // `timezone` counts seconds west of UTC, hence the minus: -7200 gives 2. Parts of an hour are
  // cut off, so 5:30 east gives 5.
  return int(-timezone / 3600);
}
}  // namespace

ServerTimeDateTimeProviderBase::ServerTimeDateTimeProviderBase(Preferences& preferences) : _preferences(preferences) {
  EnsureTimeZoneInitialized();
}

void ServerTimeDateTimeProviderBase::EnsureTimeZoneInitialized() {
  const int known = _preferences.GetInt(TimeZoneOffsetHours);
  // The separate mark tells a stored offset of 0 from none. An offset out of range is measured
  // again.
  if (_preferences.GetInt(TimeZoneCached) == 1 && known >= -FarthestZone && known <= FarthestZone) return;
  _preferences.Set(TimeZoneOffsetHours, BaseOffsetHours());
  _preferences.Set(TimeZoneCached, 1);
}

DateTime ServerTimeDateTimeProviderBase::UtcNow() const {
  // If 12:00:00 was received at the reading 100, the reading 160 gives 12:01:00.
  return _syncedUtcDate ? _syncedUtcDate->AddSeconds(Time::Now(Clock::Real) - _syncRealtime) : DateTime::UtcNow();
}

DateTime ServerTimeDateTimeProviderBase::Now() const {
  return _syncedUtcDate ? UtcNow().AddHours(_preferences.GetInt(TimeZoneOffsetHours)) : DateTime::Now();
}

Task<> ServerTimeDateTimeProviderBase::SynchronizeAsync() {
  // The wait stands in the loop's last clause, so the first attempt starts at once and later ones
  // 5 s after the previous one has failed.
  for (;; co_await Wait::Seconds(RetrySeconds, this, Clock::Unscaled)) {
    std::optional<DateTime> time;
    std::string error = "No time data received";
    try {
      time = co_await GetNetworkTime();
    } catch (const std::exception& failure) { error = failure.what(); }
    // The object may have been destroyed during the attempt; its members mustn't be touched then.
    if (!Alive()) co_return;
    if (time) {
      OnSuccess(*time);
      co_return;
    }
    OnFailure(error);
  }
}

void ServerTimeDateTimeProviderBase::OnSuccess(DateTime networkTime) {
  _syncedUtcDate = networkTime;
  _syncRealtime = Time::Now(Clock::Real);
  _failuresInARow = 0;
  // Raised after the fields are set, so that handlers already get the synchronised date.
  DateTimeSynchronized.RaiseGuarded(true);
  const DateTime now = UtcNow();
  Log::Warning("[TimeSync] Success: {}-{:02}-{:02} {:02}:{:02}:{:02}", now.Year(), now.Month(), now.Day(), now.Hour(),
               now.Minute(), now.Second());
}

void ServerTimeDateTimeProviderBase::OnFailure(std::string_view error) {
  // Only the first failure in a row is logged as an error, but the event is raised for every one.
  if (_failuresInARow++ == 0) Log::Error("[TimeSync] Failed: {}", error);
  DateTimeSynchronized.RaiseGuarded(false);
}
