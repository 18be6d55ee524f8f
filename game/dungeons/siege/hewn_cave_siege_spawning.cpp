/*
 * Sends enemies at the hero in cycles and lets swimmers leap ashore. SpawnLoop has no exit of its
 * own: its waits are bound to Running(). Spawn picks the enemy first, since its kind decides
 * between water and tunnel points.
 */
#include "game/dungeons/logic/roll_keys.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_siege_rules.hpp"
#include "game/dungeons/siege/hewn_cave_siege.hpp"
#include "game/dungeons/water/hewn_cave_leap.hpp"
#include "game/enemies/framework/ai.hpp"

Task<> HewnCaveSiege::SpawnLoop() {
  for (int cycle = 0;; ++cycle) {
    // Fills up the free places, but with at least one enemy and at most _spawnPerCycle: by default
    // 1 alive gives min(4, 3) = 3, and 4 alive give 1.
    const int count = std::min(std::max(_maxAliveEnemies - Horde().Alive(), 1), _spawnPerCycle);
    for (int i = 0; i < count; ++i) {
      co_await Spawn(cycle, i);
      co_await Wait::Seconds(_delayBetweenEnemies, Running());
    }
    co_await Wait::Seconds(_minDelayBetweenSpawns, Running());
    co_await Wait::Until(Running(), [this] { return Horde().Alive() < _maxAliveEnemies; });
  }
}

Task<> HewnCaveSiege::Spawn(int wave, int index) {
  constexpr int OnlyPortal = 0;
  const auto roll = DefendRolls::Enemy(Placed().BlockGuid, wave, OnlyPortal, index);
  const auto next = Horde().Next(roll, wave, Progress());
  if (!next.Kind) co_return;
  // A swimmer in a cave without water points comes out of a tunnel like the others.
  const bool isSwimmer = HewnCaveSiegeRules::LeapsFromWater(next.Kind->AssetName()) && !_waterPoints.empty();
  const Ref<Transform> point = DungeonRollKeys::Pick(isSwimmer ? _waterPoints : _tunnelPoints, _pointRandom);
  if (!point) co_return;

  const Vec3 place = point->Position();
  const auto origin = isSwimmer ? HewnCaveLeap::TryFindOrigin(place) : std::nullopt;
  const auto enemy = co_await Horde().Spawn(next, fmt::format("[siege {}.{}]", wave, index), place);
  const auto ai = enemy ? enemy->Find<AI>() : nullptr;
  // Without an origin for the leap the enemy just stays where it was spawned. The leap is
  // detached, so the next enemy doesn't wait for the landing.
  if (ai && origin)
    HewnCaveLeap::Ashore(*ai, "siege-leap", {.Origin = *origin, .Landing = place, .Face = Tf().Position()}, _splash)
        .Detach();
}
