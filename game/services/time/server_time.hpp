// A date that the player can't change by setting the device's clock.
#pragma once
#include <optional>

#include "engine/core/event.hpp"
#include "game/services/time/date_time_provider.hpp"

class Preferences;

class IServerDateTimeProvider {
 public:
  virtual ~IServerDateTimeProvider() = default;
  virtual bool IsDateTimeSynchronized() const = 0;  // once true, it stays true until the game ends
  Event<bool> DateTimeSynchronized;                 // raised after each attempt, with whether it succeeded
};

// Gets the date from the network and continues from that. Until this succeeds, returns the device's date.
class ServerTimeDateTimeProviderBase : public Entity, public IDateTimeProvider, public IServerDateTimeProvider {
 public:
  static constexpr double RetrySeconds = 5;

  DateTime Now() const override;  // in the first start's time zone, with an offset of whole hours and no summer time
  DateTime UtcNow() const override;
  bool IsDateTimeSynchronized() const override { return _syncedUtcDate.has_value(); }

 protected:
  explicit ServerTimeDateTimeProviderBase(Preferences& preferences);
  Task<> SynchronizeAsync();  // the constructors of derived classes start it
  bool FailedBefore() const { return _failuresInARow > 0; }

 private:
  virtual Task<std::optional<DateTime>> GetNetworkTime() = 0;  // one attempt; it may also throw
  void EnsureTimeZoneInitialized();
  void OnSuccess(DateTime networkTime);
  void OnFailure(std::string_view error);

  Preferences& _preferences;
  int _failuresInARow = 0;
  std::optional<DateTime> _syncedUtcDate;
  double _syncRealtime = 0;
};

// Continues from the device's date at the start, or from a given date. For tests and for development without a network.
class DeviceDateTimeProvider : public ServerTimeDateTimeProviderBase {
 public:
  explicit DeviceDateTimeProvider(Preferences& preferences, DateTime start = DateTime::UtcNow())
      : ServerTimeDateTimeProviderBase(preferences), _start(start) {
    SynchronizeAsync().Detach();
  }

 private:
  Task<std::optional<DateTime>> GetNetworkTime() override { co_return _start; }

  const DateTime _start;
};
