// A date that the player can't move by setting the device's clock.
#pragma once
#include <optional>

#include "engine/core/event.hpp"
#include "game/services/time/date_time_provider.hpp"

class Preferences;

class IServerDateTimeProvider {
 public:
  virtual ~IServerDateTimeProvider() = default;
  virtual bool IsDateTimeSynchronized() const = 0;  // once it is, for the rest of the run
  Event<bool> DateTimeSynchronized;                 // after each attempt: whether it succeeded
};

// Asks the network for the date until it gets one, and counts on from there. Until then it tells the device's.
class ServerTimeDateTimeProviderBase : public Entity, public IDateTimeProvider, public IServerDateTimeProvider {
 public:
  static constexpr double RetrySeconds = 5;

  DateTime Now() const override;  // in whole hours of the zone in which the game was first started
  DateTime UtcNow() const override;
  bool IsDateTimeSynchronized() const override { return _syncedUtcDate.has_value(); }

 protected:
  explicit ServerTimeDateTimeProviderBase(Preferences& preferences);
  Task<> SynchronizeAsync();  // started by the constructor of the variant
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

// Takes the device's word for the date at the start, or the one that it is given: for tests and work without a network.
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
