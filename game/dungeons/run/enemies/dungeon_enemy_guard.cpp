/*
 * Kills living enemies that have fallen below the rooms or stayed off the navigation mesh too
 * long. Tick spreads these checks over the frames: it goes round AI::Instances() with an index and
 * a budget that are kept between calls. CheckSpawn looks at a single enemy instead, and tries to
 * bring it back to ground in reach.
 */
#include "game/dungeons/run/enemies/dungeon_enemy_guard.hpp"

#include "engine/core/start_up.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/combat/damage/out_of_bounds_tag.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/world/triggers/kill_trigger.hpp"

namespace {
constexpr double ChecksPerSecond = 2, LongestOffMesh = 5;
constexpr float DeepestFall = 6;  // metres below the lowest collider box of the rooms
constexpr float NearGround = 2, GroundInReach = 5;

struct Guard {
  std::unordered_map<Ref<AI>, double> OffMeshSince;
  size_t Next = 0;    // index in AI::Instances() of the enemy to check next
  double Budget = 0;  // checks that are due
} guard;

bool IsOffMesh(const AI& enemy) {
  const Ref<NavAgent> agent = enemy.Mover();
  // An enemy without a running agent doesn't count as off the mesh, so it is never treated as
  // stranded.
  return agent && agent->Running() && !agent->IsOnMesh();
}

bool IsStranded(AI& enemy) {
  if (!IsOffMesh(enemy)) {
    guard.OffMeshSince.erase(&enemy);
    return false;
  }
  // try_emplace keeps the time of the first check that found the enemy off the mesh. If that was
  // at 10 seconds, a check after 15 finds it stranded, unless one in between saw it on the mesh
  // and erased the entry.
  const auto [since, isNew] = guard.OffMeshSince.try_emplace(&enemy, Time::Now());
  return !isNew && Time::Now() - since->second > LongestOffMesh;
}

// Enemies with a SkipKillTrigger don't count: their room is moving them (see HeldEnemy).
bool HasFallen(const AI& enemy, float lowestFloor) {
  return enemy.Tf().Position().Y < lowestFloor - DeepestFall && !enemy.Health()->Find<SkipKillTrigger>();
}

void Remove(AI& enemy) {
  ++DungeonEnemyGuard::Removed;
  // Check skips dead enemies, so the entry would not be erased by a later check.
  guard.OffMeshSince.erase(&enemy);
  enemy.Health()->Kill({OutOfBoundsTag{}});
}

void Check(Ref<AI> enemy, float lowestFloor) {
  if (!enemy || !enemy->Health() || !enemy->Health()->IsAlive()) return;
  if (HasFallen(*enemy, lowestFloor) || IsStranded(*enemy)) Remove(*enemy);
}
}  // namespace

START_UP(ResetStatics, [] {
  guard = {};
  DungeonEnemyGuard::Removed = 0;
});

void DungeonEnemyGuard::Clear() { guard.OffMeshSince.clear(); }

void DungeonEnemyGuard::Tick(double seconds) {
  const float lowestFloor = DungeonRunEvents::Layout().LowestY;
  const size_t count = AI::Instances().size();
  // Without blocks LowestY is minus infinity, and there is no floor to measure a fall from.
  if (std::isinf(lowestFloor) || count == 0) return;
  // Each enemy is due twice a second on average. With 30 enemies and a frame of 0.02 seconds, 1.2
  // checks are added: one is made, and 0.2 stays for the next frame.
  guard.Budget += double(count) * seconds * ChecksPerSecond;
  // No more checks than there are enemies are made in one call. After a long frame the rest stays
  // in the budget.
  const size_t checks = std::min(count, size_t(guard.Budget));
  guard.Budget -= double(checks);
  for (size_t i = 0; i < checks; ++i) {
    const auto& enemies = AI::Instances();  // read anew each time, since a death may change it
    if (enemies.empty()) return;
    if (guard.Next >= enemies.size()) guard.Next = 0;
    Check(enemies[guard.Next++], lowestFloor);
  }
}

void DungeonEnemyGuard::CheckSpawn(AI& enemy) {
  if (!DungeonHooks::IsRunActive() || !IsOffMesh(enemy)) return;
  const AreaMask areas = enemy.Mover()->Areas;
  const Vec3 place = enemy.Tf().Position();
  // Ground within 2 is near enough to leave the enemy where it is. Otherwise it is moved to ground
  // within 5; if there is none, it stays, and Tick deals with it should it remain off the mesh.
  if (Nav::Nearest(place, NearGround, areas)) return;
  if (const auto ground = Nav::Nearest(place, GroundInReach, areas)) enemy.TeleportTo(*ground);
}
