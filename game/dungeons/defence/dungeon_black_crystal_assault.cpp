// The assault on the crystal and the hero: enemies out of portals, and portals that shoot.
#include <numeric>

#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/defence/dungeon_black_crystal.hpp"
#include "game/dungeons/logic/roll_keys.hpp"
#include "game/dungeons/traps/dungeon_damage_portal.hpp"

// Needs the portal lists and the curve to be filled in already. At first every spot is free: 4
// spots give the indices 0 to 3.
void DungeonBlackCrystal::PoolPortals() {
  _spawnerPool = std::make_unique<DungeonPortalPool<Transform>>(_spawnerPortals, _maxPortalsCount);
  _damagePool = std::make_unique<DungeonPortalPool<DungeonDamagePortal>>(_damagePortals, MaxDamagePortalsAtOnce());
  _freeSpots.resize(size_t(_spawnerPool->Spots()));
  std::iota(_freeSpots.begin(), _freeSpots.end(), 0);
}

// Takes the highest key of the curve, but at least 1, and no more than there are portals. Keys of
// 2 and 4 with 3 portals give 3.
int DungeonBlackCrystal::MaxDamagePortalsAtOnce() const {
  float most = 1;
  for (const CurveKey& key : _maxDamagePortalsPerNormalizedTime.Keys) most = std::max(most, key.Value);
  return std::min(RoundToInt(most), int(_damagePortals.size()));
}

// After a second's grace both loops run side by side until the trial ends.
Task<> DungeonBlackCrystal::Assault() {
  co_await Wait::Seconds(1, Running());
  SpawnEnemies().Detach();
  DamagePortals().Detach();
}

Task<> DungeonBlackCrystal::SpawnEnemies() {
  for (int cycle = 0;; ++cycle) {
    OpenPortals(cycle);
    co_await Wait::Seconds(_minDelayBetweenSpawns, Running());
    // A portal gives its spot back only when it is done with its enemies. Waiting for all spots
    // therefore also covers enemies still being spawned, which Alive() leaves out.
    co_await Wait::Until(Running(), [this] {
      return Horde().Alive() < Tuning().MaxAliveEnemies && int(_freeSpots.size()) == _spawnerPool->Spots();
    });
  }
}

void DungeonBlackCrystal::OpenPortals(int cycle) {
  const int portals = 1 + _spawnRandom.NextInt(_maxPortalsCount);
  // Rounded up, so 3 enemies over 2 portals make 2 each. The budget trims that: with room for 3
  // the portals send 2 and 1, and with room for 2 the second portal doesn't open.
  const int each = CeilToInt(float(_spawnPerCycle) / float(portals));
  // At least one enemy comes, even when there is no room left.
  int budget = std::max(1, Tuning().MaxAliveEnemies - Horde().Alive());
  for (int i = 0; i < portals && budget > 0; ++i, budget -= each) {
    const int spot = DungeonRollKeys::Pick(_freeSpots, _spawnRandom);
    // Removed at once, so that the next portal of this cycle can't pick the same spot.
    std::erase(_freeSpots, spot);
    SpawnPortal(spot, std::min(budget, each), cycle, i).Detach();
  }
}

Task<> DungeonBlackCrystal::SpawnPortal(int spot, int enemies, int cycle, int index) {
  constexpr double OpeningSeconds = 0.5, EnemyPause = 1;
  const Finally freeSpot{[this, spot] { _freeSpots.push_back(spot); }};  // even if the portal is destroyed meanwhile
  const Ref<Transform> portal = &_spawnerPool->Rent(spot);
  // Remembered before the width is changed, to be restored at the end.
  const Vec3 size = portal->LocalScale();
  auto widen = [portal, size](float share) { portal->SetLocalScale({size.X * share, size.Y, size.Z}); };

  SoundManager::PlaySfx(portal->Position(), _portalOpen);
  co_await Wait::Seconds(OpeningSeconds, portal);
  // The portal is made flat before it is shown, or it would appear at full width before it opens.
  widen(0);
  portal->Object().SetActive(true);
  co_await Tweens::Value(portal.Get(), 0.f, 1.f, OpeningSeconds, widen).Ease(Ease::OutBack);

  // The end of the trial stops further enemies but not the coroutine: the waits here don't depend
  // on Running(), so the portal still closes and goes back to the pool.
  for (int i = 0; i < enemies && !Running().Cancelled() && portal; ++i) {
    // The roll depends on the numbers of cycle, portal and enemy, not on which portal happens to
    // come first.
    const auto roll = DefendRolls::Enemy(Placed().BlockGuid, cycle, index, i);
    if (auto next = Horde().Next(roll, cycle, Progress()); next.Kind)
      co_await Horde().Spawn(next, fmt::format("[crystal {}.{}.{}]", cycle, index, i), portal->Position());
    // The pause also passes when the roll brought nobody.
    co_await Wait::Seconds(EnemyPause, this);
  }
  if (!portal) co_return;
  co_await Tweens::Value(portal.Get(), 1.f, 0.f, OpeningSeconds, widen).Ease(Ease::OutBack);
  if (!portal) co_return;
  // The closing left the width at 0. The next user of this pooled portal measures its size anew,
  // so it has to be restored before the return.
  portal->SetLocalScale(size);
  _spawnerPool->Return(portal);
}

Task<> DungeonBlackCrystal::DamagePortals() {
  for (int wave = 0;; ++wave) {
    const auto time = float(Progress());
    const double pace = _damagePortalsEachSeconds(time);
    // Waits between half the pace and the whole of it: a pace of 4 gives 2 to 4 seconds. The
    // volley then uses the time read before this wait.
    co_await Wait::Seconds(pace / 2 * (1 + _portalRandom.NextDouble()), Running());
    co_await FireVolley(wave, time);
    // The volley's own pauses don't wait on Running(), so the end of the trial is checked here.
    if (Running().Cancelled()) co_return;
  }
}

Task<> DungeonBlackCrystal::FireVolley(int wave, float time) {
  constexpr double LeastPause = 0.2, MostPause = 1;
  // The spots are shuffled and the first `count` taken, so no spot is used twice in a volley. The
  // count can't exceed the number of spots.
  const auto spots = _portalRandom.OrderBy(std::views::iota(0, _damagePool->Spots()));
  const int count = std::min(int(spots.size()), RoundToInt(_maxDamagePortalsPerNormalizedTime(time)));
  const int attacks = RoundToInt(_maxAnimationPerNormalizedTime(time));
  for (int order = 0; order < count; ++order) {
    const Ref<DungeonDamagePortal> portal = &_damagePool->Rent(spots[size_t(order)]);
    // The portal goes back to the pool through the callback, while the volley goes on without
    // waiting for it.
    portal->Activate(DefendRolls::PortalAnimation(Placed().BlockGuid, wave, order, attacks),
                     {this, [this, portal] { _damagePool->Return(portal); }});
    // Between 0.2 and 1 second; a draw of 0.5 gives 0.6.
    co_await Wait::Seconds(LeastPause + (MostPause - LeastPause) * _portalRandom.NextDouble(), this);
  }
}
