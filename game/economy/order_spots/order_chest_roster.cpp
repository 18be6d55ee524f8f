// Who guards an order's chest, and where each of them stands.
#include <algorithm>
#include <array>

#include "engine/core/wait.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/physics/physics.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/rooms/enemy_levels.hpp"
#include "game/dungeons/logic/rooms/order_chest_guards.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/economy/order_spots/merchant_order_chest_guards.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

using Guards = MerchantOrderChestGuards;

// Checked twice in GuardPosition: between a guard's place and the chest's point on the nav mesh,
// and between that point and the chest itself. It keeps guards off ledges above the chest and
// terraces below it.
static constexpr float MaxGuardHeightOffset = 2;

static AreaMask DryGround() { return NavAreas::All.Without(NavAreas::Index("DeepWater")); }

// The ground

// The scenes of the world load separately: the chest may be there before the ground under it.
Task<bool> Guards::WaitForGround() {
  constexpr double NavMeshPollSeconds = 0.5;
  for (;;) {
    // The nav mesh and the colliders are asked for separately, since either may be there without
    // the other. The loop has no time limit; apart from success, only a wait that reports failure
    // ends it.
    const auto found = Nav::Nearest(_center, _location->Settings->GuardRadius * 2, DryGround());
    if (found && HasGround(_center)) {
      // Must be set before guards are placed: GuardPosition, Reaches and HasFallen all measure
      // from this point, not from the chest.
      _centerOnNavMesh = *found;
      _navMeshFoundAt = Time::Now();
      co_return true;
    }
    if (!co_await Wait::Seconds(NavMeshPollSeconds, this).Quiet()) co_return false;
  }
}

bool Guards::HasGround(Vec3 point) const {
  // The ray starts 2 above the point and is 3.5 long, so for a point at height 10 it runs from 12
  // down to 8.5.
  constexpr float GroundProbeHeight = 2, GroundProbeDepth = 1.5f;
  // Without the layers of characters, so that a hero or an enemy who stands there isn't taken for
  // ground.
  const LayerMask scenery =
      Layers::DefaultQuery & ~Layers::Mask({"player", "invulnerable-player", "player-controller", "enemy",
                                            "enemy-controller", "enemy-controller-ghost", "ragdoll"});
  std::array<CastHit, 16> hits;
  const int count = Physics::RayAll(point + Vec3::Up * GroundProbeHeight, -Vec3::Up,
                                    GroundProbeHeight + GroundProbeDepth, hits, scenery, Triggers::Ignore);
  // Looks through all the hits and not just one, because pieces of the camp or the chest may lie
  // on the ray above the real ground. What hangs below this object or the chest doesn't count.
  return std::any_of(hits.begin(), hits.begin() + count, [&](const CastHit& hit) {
    const Transform& stands = hit.Collider->Tf();
    return !stands.IsUnder(Tf()) && !(_chest && stands.IsUnder(_chest->Tf()));
  });
}

bool Guards::Reaches(Vec3 from) const {
  // One buffer for all calls, overwritten by each. Only the status is used, and a path that leads
  // just part of the way counts as none.
  static NavPath path;
  return Nav::FindPath(from, _centerOnNavMesh, DryGround(), path) == PathStatus::Complete;
}

// The guards

// Kinds that live near the chest come in proportion to their number there. If none do, all kinds of the region may
// come.
std::vector<float> Guards::NearbyWeights() const {
  // A kind of weight 2 with three sources in reach weighs 6, and one without a source in reach
  // weighs 0. The distance is measured flat, the height on its own. The weights keep the order of
  // _location->Enemies, since SpawnGuards uses the picked index there.
  constexpr float SourceHeightOffset = 6;
  const float reach = _location->Settings->EnemySearchRadius;
  const auto isNear = [&](Vec3 source) {
    const Vec3 way = source - _center;
    return std::abs(way.Y) <= SourceHeightOffset && LengthSquared(Flat(way)) <= reach * reach;
  };
  std::vector<float> near, all;
  for (auto& enemy : _location->Enemies) {
    near.push_back(enemy.Weight * float(std::ranges::count_if(enemy.Sources, isNear)));
    // A kind without any sources counts as if it had one, or it could never be picked here.
    all.push_back(enemy.Weight * float(std::max(enemy.Sources.size(), size_t(1))));
  }
  const bool anyNear = std::ranges::any_of(near, [](float weight) { return weight > 0; });
  return anyNear ? near : all;
}

void Guards::SpawnGuards(int count) {
  const MerchantOrderGuardSettings& settings = *_location->Settings;
  const int heroLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
  const std::string spot = _spot.SpotGuid.ToString();
  const std::vector<float> weights = NearbyWeights();
  // Depends only on the order and the spot, so the ring of guards is turned the same way on each
  // visit. Four guards with a yaw of 30 stand at 30, 120, 210 and 300 degrees.
  const auto layoutYaw = float(OrderChestGuards::Unit(_spot.OrderGuid, spot, "order-chest-layout") * 360);

  for (int i = 0; i < count; ++i) {
    // Each guard has a stream of its own. The kind is drawn first and the level's jitter second,
    // both before the place is checked; another order of draws would change the guards of orders
    // that the hero has already seen.
    SplitMix64 stream = OrderChestGuards::GuardStream(_spot.OrderGuid, spot, i);
    const int kind = OrderChestGuards::PickWeighted(stream.NextDouble(), weights);
    const double jitter = stream.NextDouble();
    const auto position = GuardPosition(float(i) * 360 / float(count) + layoutYaw);
    // The lock is told of each guard that can't come, too, because it was set up for the full
    // count.
    if (kind < 0 || !position) {
      _lock->GuardSpawned(false);
      continue;
    }
    const auto& enemy = _location->Enemies[size_t(kind)];
    const EnemyLevelRule rule{
        .ShareOfPlayerLevel = settings.PlayerLevelShare, .MinLevel = enemy.Level, .JitterMin = -1, .JitterMax = 2};
    SpawnGuard(i, *position, enemy, EnemyLevels::Level(rule, heroLevel, jitter));
  }
  BringBackFallen().Detach();
}

void Guards::SpawnGuard(int index, Vec3 position, const MerchantOrderGuardsData::GuardEnemy& enemy, int level) {
  const int heroLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
  const Vec3 outwards = Flat(position - _center);
  SceneObject& post = Object().InScene()->Create(fmt::format("[order chest guard {}]", index), &Tf());
  // The guard looks away from the chest. Closer than 0.1 to it, as can happen with the fallback of
  // GuardPosition, there is no useful direction, so it takes the rotation of the camp.
  post.Tf().SetPose(position, LengthSquared(outwards) > 0.01f ? Quat::Look(outwards) : Tf().Rotation());
  DungeonEnemySetting::SetWorldScale(post.Tf(), enemy.Scale);

  auto& spawner = post.Add<AsyncObjectSpawner>();
  // Made from the spot, the order and the index, so it is the same on a later visit and a guard
  // who was killed stays dead.
  spawner.Guid = BlockGuids::Scoped(_spot.SpotGuid, OrderChestGuards::GuardKey(_spot.OrderGuid, index));
  spawner.Template = enemy.EnemyTemplate;
  for (auto& one : enemy.Overrides) spawner.Overrides.Set(one);
  spawner.Overrides.Set({.Name = "level", .Int = level});
  const int step = OrderChestGuards::PresetIndex(heroLevel, 0, _location->Settings->PresetStepLevels);
  if (const auto* preset = TryGetItemClamped(enemy.Presets, step))
    spawner.Overrides.Set({.Name = "preset", .Object = *preset});

  // The handler must be there before SpawnAsync, which may finish within the call.
  spawner.Spawned.Add(this, &Guards::OnGuardSpawned);
  spawner.SpawnAsync();
  if (spawner.IsCompleted && !spawner.SpawnedInstance) _lock->GuardSpawned(false);  // killed on an earlier visit
}

// With a GuardRadius of 8 it tries 8, 6 and 4 from the centre, each time taking the nearest nav
// mesh within 4. If none will do, the guard stands at the centre itself, which several guards may
// then share. The result is empty if even the centre is too far above or below the chest.
std::optional<Vec3> Guards::GuardPosition(float angle) const {
  const float radius = _location->Settings->GuardRadius;
  const Vec3 direction = Quat::Euler({0, angle, 0}) * Vec3::Forward;
  for (const float share : {1.f, 0.75f, 0.5f}) {
    const auto ground = Nav::Nearest(_centerOnNavMesh + direction * (radius * share), radius / 2, DryGround());
    const bool isLevel = ground && std::abs(ground->Y - _centerOnNavMesh.Y) < MaxGuardHeightOffset;
    if (isLevel && HasGround(*ground) && Reaches(*ground)) return ground;
  }
  const bool isAtChest = std::abs(_centerOnNavMesh.Y - _center.Y) < MaxGuardHeightOffset;
  return isAtChest ? std::optional(_centerOnNavMesh) : std::nullopt;
}

void Guards::OnGuardSpawned(SceneObject& instance) {
  const auto health = instance.Find<Health>();
  if (!health || !health->IsAlive()) {
    _lock->GuardSpawned(false);
    return;
  }
  // The handler keeps an index because push_back may move the entries. It stays right only as long
  // as no entry is removed from _guards.
  const size_t index = _guards.size();
  _guards.push_back({health, instance.Tf().Position()});
  _lock->GuardSpawned(true);
  health->Death.Add(this, [this, index](const auto&) { OnGuardDied(index); });
  MarkGuard(health).Detach();
  Updated.RaiseGuarded();
}

void Guards::OnGuardDied(size_t guard) {
  // A guard counts once, even if his death is raised again.
  if (!std::exchange(_guards[guard].IsCounted, true)) _lock->GuardDied();
}

// Guards that a blow has thrown off a cliff

bool Guards::HasFallen(Vec3 position) const {
  // With the centre at height 50, a guard at 35 is left alone. One at 29 has fallen if there is no
  // dry nav mesh within 2 of him, or no complete path from there to the chest. The cheap test of
  // the height comes first and spares most path searches.
  constexpr float FallenDepth = 20, FallenNavMeshSnap = 2;
  if (position.Y > _centerOnNavMesh.Y - FallenDepth) return false;
  const auto ground = Nav::Nearest(position, FallenNavMeshSnap, DryGround());
  return !ground || !Reaches(*ground);
}

Task<> Guards::BringBackFallen() {
  constexpr double FallCheckSeconds = 0.5;
  while (IsLocked()) {
    co_await Wait::Seconds(FallCheckSeconds, this);
    // There must be no wait inside this loop: a guard that spawns meanwhile would add to _guards
    // and break the iteration. Those that spawn between two rounds are seen in the next.
    for (auto& [guard, post, isCounted] : _guards) {
      const bool isGone = guard && guard->IsAlive() && HasFallen(guard->Tf().Position());
      // The ground under the post may be gone by now, and a guard sent there would only fall
      // again.
      const auto ai = isGone && HasGround(post) ? guard->Find<AI>() : nullptr;
      if (ai) ai->Teleport(post);
    }
  }
}
