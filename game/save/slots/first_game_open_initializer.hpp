// Notes when the player first opened the game, as soon as there is a time that can be trusted.
#pragma once
#include "engine/core/task.hpp"

class IDateTimeProvider;
class IServerDateTimeProvider;
struct Storage;

class FirstGameOpenInitializer : public Entity {
 public:
  FirstGameOpenInitializer(Storage& storage, IDateTimeProvider& dateTimeProvider,
                           IServerDateTimeProvider& serverDateTimeProvider);

 private:
  Task<> InitializeAsync(Ref<Storage> storage, Ref<IDateTimeProvider> clock, Ref<IServerDateTimeProvider> serverClock);
};
