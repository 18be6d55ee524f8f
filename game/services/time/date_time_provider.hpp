// The game's clock, which merchants, offers, mail and the dungeons' calendar use.
#pragma once
#include "engine/core/date_time.hpp"
#include "engine/core/ref.hpp"

class IDateTimeProvider {
 public:
  virtual ~IDateTimeProvider() = default;
  virtual DateTime Now() const = 0;
  virtual DateTime UtcNow() const = 0;
};

// By how much a developer has moved the date. It is never saved.
class IDateTimeProviderDebug {
 public:
  virtual ~IDateTimeProviderDebug() = default;
  int AdditionalDays = 0, AdditionalHours = 0, AdditionalMinutes = 0;

  TimeSpan Offset() const { return TimeSpan(AdditionalDays, AdditionalHours, AdditionalMinutes, 0); }
};

class DateTimeProvider : public Entity, public IDateTimeProvider, public IDateTimeProviderDebug {
 public:
  explicit DateTimeProvider(Ref<IDateTimeProvider> actualProvider) : _actualProvider(actualProvider) {}
  DateTime Now() const override { return _actualProvider->Now() + Offset(); }
  DateTime UtcNow() const override { return _actualProvider->UtcNow() + Offset(); }

 private:
  const Ref<IDateTimeProvider> _actualProvider;
};
