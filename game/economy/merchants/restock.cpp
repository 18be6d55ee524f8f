/*
 * Decides on use, without a timer, whether a seller's stock is out of date, and if so starts a new
 * record in the current character's save.
 */
#include "game/economy/merchants/restock.hpp"

#include <limits>

#include "engine/core/random.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

static Progress& HerosProgress() { return Facade::Storage->CurrentCharacterStorage().Progress; }

DateTime Restock::NextAt(const Guid& seller, TimeSpan period) {
  return HerosProgress().MerchantStates[seller].RegeneratedAt.Value() + period;
}

MerchantState& Restock::IfDue(const Guid& seller, TimeSpan period) {
  MerchantState& state = HerosProgress().MerchantStates[seller];
  const DateTime now = Facade::DateTimeProvider->UtcNow();
  // With two hours from 10:00, the stock is kept at 12:00 sharp and renewed after that.
  if (NextAt(seller, period) >= now || Hold::Any()) return state;
  state.ClearItems();
  state.Seed = Random::Int(0, std::numeric_limits<int>::max());
  state.RegeneratedAt = now;
  // The level is that of the restock; levelling up later leaves the record as it is.
  state.PlayerLevel = HerosProgress().Player.Level.Level();
  return state;
}
