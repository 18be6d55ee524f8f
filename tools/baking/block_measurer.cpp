/*
 * Loads a baked scene, collects its pieces into the block's metadata and then tests on the
 * navigation mesh whether the hero can get around. Collecting comes first, since the tests detach
 * walkways and switch the first root on, and they need the places that were collected. A missing
 * way is added to the problems and doesn't stop the measuring.
 */
#include "tools/baking/block_measurer.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/workers.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/traps/dungeon_trap_spot.hpp"
#include "game/world/breakables/destructible.hpp"
#include "game/world/triggers/kill_trigger.hpp"

namespace {
Vec3 Metres(Int3 v) { return Vec3{float(v.X), float(v.Y), float(v.Z)} / 1000; }
// Metadata holds whole millimetres. Rounding makes 1.9999 m 2000, where cutting off would make it
// 1999.
Int3 Millimetres(Vec3 v) {
  return {int(std::lround(v.X * 1000)), int(std::lround(v.Y * 1000)), int(std::lround(v.Z * 1000))};
}

// Lists what decides whether a piece is kept: first the links on the piece itself and its parents,
// from the inside out, then that of its trap spot.
std::vector<KeepLink> KeepChainOf(const Component& piece) {
  std::vector<KeepLink> chain;
  for (const Transform* at = &piece.Tf(); at; at = at->Parent())
    if (auto roll = at->Object().Find<DungeonDeactivateProbability>()) chain.push_back(roll->Link());
  if (auto spot = piece.FindAbove<DungeonTrapSpot>(true)) chain.push_back(spot->Link());
  return chain;
}

class Ways {
 public:
  Ways(const BlockMetadata& block, std::vector<std::string>& problems) : _block(block), _problems(problems) {}

  // The result is a square table, row by row: with n doorways, the way from a to b is at a * n +
  // b. Both directions are measured.
  std::vector<float> BetweenConnectors() {
    std::vector<float> lengths;
    for (size_t a = 0; a < _block.Connectors.size(); ++a)
      for (size_t b = 0; b < _block.Connectors.size(); ++b)
        lengths.push_back(a == b ? 0 : Length(Inside(a), Inside(b), fmt::format("from doorway {} to {}", a, b)));
    return lengths;
  }
  // One doorway is enough as a start, because BetweenConnectors reports doorways that aren't
  // connected to each other. A block without doorways isn't checked.
  void Check(std::string_view what, Int3 place) {
    if (!_block.Connectors.empty())
      Length(Inside(0), Metres(place), fmt::format("to the {} at {}", what, place.ToString()));
  }

 private:
  // Returns a point 1 m inside the doorway, since the doorway's own point lies on the very edge of the ground.
  Vec3 Inside(size_t connector) const {
    constexpr float step = 1;
    const LayoutConnector& at = _block.Connectors[connector];
    return Metres(at.Position) - Quat::Euler(0, float(at.Facing) * 90, 0) * Vec3::Forward * step;
  }
  float Length(Vec3 from, Vec3 to, const std::string& what) {
    constexpr float reach = 2.5f;  // metres: a thing that the hero uses may stand on a pedestal or in a wall
    const auto start = Nav::Nearest(from, reach), end = Nav::Nearest(to, reach);
    NavPath path;
    // A path that ends short of its goal counts as no way. The length is rounded to centimetres,
    // so 12.3456 becomes 12.35; a failure gives 0, which only the reported problem tells from a
    // real 0.
    if (start && end && Nav::FindPath(*start, *end, NavAreas::All, path) == PathStatus::Complete)
      return std::round(path.Length() * 100) / 100;
    _problems.push_back(fmt::format("{}: there is no way {}", _block.Name, what));
    return 0;
  }
  const BlockMetadata& _block;
  std::vector<std::string>& _problems;
};

// Bridges that appear later count as if they lay there already.
void LayWalkways(SceneObject& root) {
  const int walkway = Layers::Index("walkway");
  // Without a parent, a collider no longer depends on whether the objects above it are active.
  for (auto collider : root.FindAllBelow<Collider>(true))
    if (collider->Object().Layer() == walkway) collider->Tf().SetParent(nullptr);
}
}  // namespace

void BlockMeasurer::Measure(const std::string& name, BlockMetadata& block, std::vector<std::string>& problems) {
  auto loading = Assets::LoadScene(name, SceneMode::Alone);
  // Loading advances only while frames are stepped, so this drives them by hand, for 1000 frames
  // at most.
  for (int frame = 0; !loading.IsDone() && frame < 1000; ++frame) {
    Workers::Finish();
    FrameLoop::Step();
  }
  auto scene = loading.Result();
  const auto roots = scene->Roots();
  // This must come before LayWalkways, because KeepChainOf climbs through parents that detached
  // objects have lost.
  for (auto root : roots)
    for (auto piece : root->FindAllBelow<IBakedPiece>(true)) {
      auto component = piece.As<Component>();
      piece->AddTo(block, {KeepChainOf(*component), Millimetres(component->Tf().Position())});
    }
  // Only props of a known kind are counted.
  for (auto root : roots)
    for (auto prop : root->FindAllBelow<Destructible>(true))
      if (auto kind = DungeonDestructibleKinds::Of(*prop)) block.Destructibles.push_back({*kind, KeepChainOf(*prop)});
  for (auto root : roots) block.KillVolumes += int(root->FindAllBelow<KillTrigger>(true).size());
  block.SceneHash = Codec::Md5Hex(Files::Read(Assets::PathOf(Assets::Find(name)->File)).value());

  for (auto root : roots) LayWalkways(*root);
  // The first root has to be active while ways are searched, and is switched off again afterwards.
  roots[0]->SetActive(true);  // ground and walls alone: what stands there may be opened, broken or pushed away
  Ways ways(block, problems);
  block.ConnectorDistances = ways.BetweenConnectors();
  for (auto& spawner : block.Spawners) ways.Check("enemy", spawner.LocalPosition);
  for (auto& chest : block.Chests) ways.Check("chest", chest.LocalPosition);
  for (auto* slots : {&block.PickupSlots, &block.ShrineSlots, &block.InscriptionSlots})
    for (auto& slot : *slots) ways.Check("slot", slot.LocalPosition);
  roots[0]->SetActive(false);
}
