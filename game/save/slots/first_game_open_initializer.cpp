#include "game/save/slots/first_game_open_initializer.hpp"

#include "engine/core/wait.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/services/time/server_time.hpp"

FirstGameOpenInitializer::FirstGameOpenInitializer(Storage& storage, IDateTimeProvider& dateTimeProvider,
                                                   IServerDateTimeProvider& serverDateTimeProvider) {
  InitializeAsync(&storage, &dateTimeProvider, &serverDateTimeProvider).Detach();
}

Task<> FirstGameOpenInitializer::InitializeAsync(Ref<Storage> storage, Ref<IDateTimeProvider> clock,
                                                 Ref<IServerDateTimeProvider> serverClock) {
  auto& firstOpen = storage->SharedStorage->PlayerCache.FirstGameOpenCache;
  for (;;) {  // repeats, since a save that is loaded later may have no trusted time yet
    co_await Wait::Until(this, [&] { return !firstOpen.Initialized && serverClock->IsDateTimeSynchronized(); });
    firstOpen.Initialized = true;
    firstOpen.FirstOpenAt = clock->UtcNow();
  }
}
