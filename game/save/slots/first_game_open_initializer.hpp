// Notes the first trusted time as the time when the player first opened the game.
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
