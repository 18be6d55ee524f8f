/*
 * Decides at creation whether an enemy may take the place of a statue. OnCreated switches the
 * spawner's object on or off, and the statue disappears once the spawner reports a spawn. Activate
 * passes over the daily roll and spawns at once.
 */
#include "game/world/crypt/marble_statue_enemy_activator.hpp"

#include <fmt/format.h>

#include <bit>

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/date_time_provider.hpp"

REGISTER_TYPE(MarbleStatueEnemyActivator);

ObservableProperty<bool>& MarbleStatueEnemyActivator::ActivationPossible() {
  constexpr std::string_view MarbleStatueEnemyActivatorStorageIdKey = "MarbleStatueEnemyActivator";
  return Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates[MarbleStatueEnemyActivatorStorageIdKey].State;
}

void MarbleStatueEnemyActivator::Describe(Fields& f) {
  f("statue", _statue, Fill::Required);
  f("enemy", _enemy, Fill::Child);
}

void MarbleStatueEnemyActivator::OnCreated() {
  const bool isConsumed = _enemy->IsSpawnConsumed();
  const bool isAwake = ActivationPossible() && !isConsumed && IsAwakeToday();
  _enemy->IsCompleted = false;  // the sentinel hasn't spawned yet, so the fight isn't won
  _enemy->Spawned.Add(this, [this](SceneObject&) { _statue->SetActive(false); });
  _statue->SetActive(true);
  _enemy->Object().SetActive(isConsumed || isAwake);  // an inactive spawner doesn't spawn
}

bool MarbleStatueEnemyActivator::IsAwakeToday() const {
  const int64_t today = Facade::DateTimeProvider->Now().Date().Ticks();
  // The date and the spawner's GUID make up the seed, so a statue gets the same answer all day,
  // however often the scene loads, and statues with different GUIDs roll separately.
  const auto dice = Guid::FromText(fmt::format("{} {}", today, _enemy->Guid.ToString())).Bytes();
  const auto seed = std::bit_cast<int32_t>(std::array{dice[0], dice[1], dice[2], dice[3]});
  return RandomStream(seed).Real() <= 0.5;
}

void MarbleStatueEnemyActivator::Activate() {
  // Comes first, because OnCreated may have left the spawner's object inactive.
  _enemy->Object().SetActive(true);
  _enemy->SpawnImmediately();
}
