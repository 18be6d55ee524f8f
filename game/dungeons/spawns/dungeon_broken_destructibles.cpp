/*
 * Remembers which breakable props were broken during a run, so that they are gone when their room
 * is loaded again. Track gives each prop a key made from its place in the hierarchy, removes those
 * whose key is known as broken and watches the health of the others. When a watched prop dies, its
 * key is stored and the run's event is raised.
 */
#include "game/dungeons/spawns/dungeon_broken_destructibles.hpp"

#include <set>
#include <unordered_set>

#include "game/combat/health/health.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/world/breakables/destructible.hpp"

namespace {
struct BrokenProps {
  std::set<std::string> Keys;
  std::unordered_set<Ref<Health>> Watched;
};
PerRunStore<BrokenProps> brokenProps;

// The event is raised once per key, because insert reports whether the key was new. A prop without
// a kind is still remembered, but raises nothing. The handler holds copies of its arguments, since
// it outlives this call.
void WatchProp(Health& health, std::string key, const Guid& blockGuid, std::optional<DestructibleKind> kind) {
  health.Death.Add(&health, [=](const DamageTakenEventArgs&) {
    if (brokenProps->Keys.insert(key).second && kind)
      DungeonRunEvents::DestructibleBroken(BlockGuids::Scoped(blockGuid, key), blockGuid, *kind);
  });
}
}  // namespace

namespace DungeonBrokenDestructibles {
void Track(const Scene& scene, const Guid& blockGuid) {
  const auto roots = scene.Roots();
  // The root's index becomes the scope, which keeps props at the same path below different roots
  // apart.
  for (size_t i = 0; i < roots.size(); ++i) Track(*roots[i], blockGuid, std::to_string(i));
}

void Track(SceneObject& root, const Guid& blockGuid, std::string_view scope) {
  for (auto prop : root.FindAllBelow<Destructible>(true)) {
    const auto health = prop->Find<Health>();
    if (health && brokenProps->Watched.contains(health)) continue;  // its DungeonRandomPrefab has tracked it already
    std::string key = KeyOf(blockGuid, scope, root.Tf(), prop->Tf());
    if (brokenProps->Keys.contains(key)) {
      prop->Object().Destroy();
    } else if (health) {
      brokenProps->Watched.insert(health);
      WatchProp(*health, std::move(key), blockGuid, DungeonDestructibleKinds::Of(*prop));
    }
  }
}

// Builds the path from the prop upwards, putting each index in front: the third child of the
// root's first child, in scope 3, gets "<guid>:3/0/2". Names play no part, but reordering siblings
// changes the keys.
std::string KeyOf(const Guid& blockGuid, std::string_view scope, const Transform& root, const Transform& prop) {
  std::string path;
  for (const Transform* at = &prop; at && at != &root; at = at->Parent())
    path.insert(0, "/" + std::to_string(at->SiblingIndex()));
  return fmt::format("{}:{}{}", blockGuid.ToString(), scope, path);
}

// Counts props of every sort, including those without a kind.
int Broken() { return int(brokenProps->Keys.size()); }
}  // namespace DungeonBrokenDestructibles
