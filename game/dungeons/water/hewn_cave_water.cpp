/*
 * Answers how high the water stands at a point from a cached list of wide water renderers, and
 * tells the drowning volumes from other colliders. All callers share the list. SurfaceAt rebuilds
 * it when it is over 10 s old, when a renderer in it is gone, or, after a miss, when it is over 1
 * s old. Heights come from world bounds, so a surface covers the whole rectangle around it.
 */
#include "game/dungeons/water/hewn_cave_water.hpp"

#include <optional>

#include "engine/core/start_up.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/collider.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/world/triggers/kill_trigger.hpp"

namespace {
constexpr std::string_view SurfaceMaterialPrefix = "mat-hewncave-water";
constexpr double RefreshSeconds = 10, MissRefreshSeconds = 1;
constexpr float MinSurfaceSize = 1;  // metres, along one side at least

// Rooms are loaded and unloaded, so the surfaces are searched for again now and then.
struct KnownSurfaces {
  std::vector<Ref<MeshRenderer>> All;
  // The age is infinite at first, so the first lookup searches.
  double RefreshedAt = -Infinity;

  bool IsOlderThan(double seconds) const { return Time::Now() - RefreshedAt > seconds; }
  bool HasLost() const {
    return std::ranges::any_of(All, [](auto& surface) { return !surface; });
  }
  void Refresh();
  std::optional<float> Find(Vec3 point) const;
} surfaces;

// Only the first material counts. A mesh of 0.5 by 3 m passes, one of 0.5 by 0.5 m does not.
bool IsSurface(const MeshRenderer& renderer) {
  const auto& materials = renderer.Materials();
  if (materials.empty() || !materials[0] || !materials[0]->AssetName().starts_with(SurfaceMaterialPrefix)) return false;
  const Vec3 size = renderer.WorldBounds().Size();
  return size.X >= MinSurfaceSize || size.Z >= MinSurfaceSize;
}

void KnownSurfaces::Refresh() {
  RefreshedAt = Time::Now();
  All = Scenes::FindAll<MeshRenderer>();
  std::erase_if(All, [](auto& renderer) { return !IsSurface(*renderer); });
}

// Height plays no part in the test: with surfaces at 2 and 5 over the same spot the answer is 5,
// even for a point between them.
std::optional<float> KnownSurfaces::Find(Vec3 point) const {
  std::optional<float> highest;
  for (const auto& surface : All) {
    if (!surface || !surface->Running()) continue;
    const Bounds bounds = surface->WorldBounds();
    const bool covers =
        point.X >= bounds.Min.X && point.X <= bounds.Max.X && point.Z >= bounds.Min.Z && point.Z <= bounds.Max.Z;
    if (covers) highest = std::max(highest.value_or(-Infinity), bounds.Center().Y);
  }
  return highest;
}
}  // namespace

START_UP(ResetStatics, [] { surfaces = {}; });

float HewnCaveWater::SurfaceAt(Vec3 point, float fallback) {
  if (surfaces.IsOlderThan(RefreshSeconds) || surfaces.HasLost()) surfaces.Refresh();
  auto height = surfaces.Find(point);
  // A room may have been loaded since the last search. The limit of 1 s keeps points without water
  // from searching all scenes on each call.
  if (!height && surfaces.IsOlderThan(MissRefreshSeconds)) {
    surfaces.Refresh();
    height = surfaces.Find(point);
  }
  return height.value_or(fallback);
}

bool HewnCaveWater::IsDeepBox(const Collider& collider) {
  if (!collider.IsTrigger() || !collider.Find<KillTrigger>()) return false;
  const auto volume = collider.Find<NavAreaVolume>();
  return volume && volume->Area == Name(DungeonNavAreas::DeepWaterName);
}
