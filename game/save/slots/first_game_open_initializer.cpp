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
  co_await Wait::Until(this, [&] { return serverClock->IsDateTimeSynchronized(); });
  auto& firstOpen = storage->SharedStorage->PlayerCache.FirstGameOpenCache;
  if (firstOpen.Initialized) co_return;
  firstOpen.Initialized = true;
  firstOpen.FirstOpenAt = clock->UtcNow();
}
