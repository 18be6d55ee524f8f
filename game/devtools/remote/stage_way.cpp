/*
 * Leads the hero through a stage one doorway at a time, and deals with the blades and ambushes on
 * his way. Towards finds the blocks that hold the two points, picks the neighbouring block on the
 * tree path between them, and returns a point just inside it. That is only the next step, so it
 * has to be asked again once he has moved on. Nothing is stored between calls: each answer comes
 * from the blocks, colliders and loaded scenes of the moment.
 */
#include "game/devtools/remote/stage_way.hpp"

#include "engine/physics/physics.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/dungeons/rooms/dungeon_ambush.hpp"
#include "game/quests/scripts/damage_trigger.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

namespace {
// Grown boxes of neighbouring blocks may overlap near a doorway. The first block in the list wins
// there.
Ref<DungeonBlock> BlockAt(Vec3 point) {
  constexpr float UnderTheFloor = 1;  // metres; a point may lie half as far outside a block's boxes
  for (const auto& block : DungeonBlock::Instances())
    for (const auto& box : block->Colliders())
      if (box->WorldBounds().Grown(UnderTheFloor / 2).Contains(point)) return block;
  return nullptr;
}

// Returns null for the root of the tree, which ends the climb in NextBlock.
Ref<DungeonBlock> ParentOf(Ref<DungeonBlock> block) {
  for (const auto& parent : DungeonBlock::Instances())
    if (Contains(parent->ChildBlocks, block)) return parent;
  return nullptr;
}

// The next block on the path to the goal. The blocks of a stage are a tree: if the goal lies below this block, the path
// leads to one of its children, otherwise to its parent.
Ref<DungeonBlock> NextBlock(Ref<DungeonBlock> here, Ref<DungeonBlock> goal) {
  // Climbs from the goal to the root. Say A has the children B and D, and B has the child C. From
  // A to C, the climb passes C and stops at B, a child of A. From D to C, it passes C, B and A
  // without finding a child of D, so the way leads up to A.
  for (Ref<DungeonBlock> at = goal; at; at = ParentOf(at))
    if (Contains(here->ChildBlocks, at)) return at;
  return ParentOf(here);
}

Vec3 Behind(const Connector& doorway) {
  constexpr float Metres = 1.5f;
  return doorway.Tf().Position() - doorway.Tf().Forward() * Metres;
}

std::vector<Ref<DungeonAmbush>> AmbushesThatAreOn() {
  std::vector<Ref<DungeonAmbush>> on;
  for (const auto& block : DungeonBlock::Instances())
    if (const auto scene = block->LoadedScene())
      for (const auto& root : scene->Roots())
        for (const auto& ambush : root->FindAllBelow<DungeonAmbush>())
          if (ambush->IsActive() && !ambush->IsSolved()) on.push_back(ambush);
  return on;
}
}  // namespace

bool StageWay::IsInStage() { return !DungeonBlock::Instances().empty(); }

// Without an entrance the first doorway serves, and without any doorway the room's own position.
Vec3 StageWay::DoorstepOf(const DungeonBlock& room) {
  const auto& doorways = room.Connectors();
  if (doorways.empty()) return room.Tf().Position();
  const auto entrance =
      std::ranges::find(doorways, Connector::ConnectorType::Entrance, [](auto& one) { return one->Types(); });
  return Behind(*(entrance == doorways.end() ? doorways.front() : *entrance));
}

Vec3 StageWay::Towards(Vec3 from, Vec3 goal) {
  const Ref<DungeonBlock> here = BlockAt(from), there = BlockAt(goal);
  if (!here || !there || here == there) return goal;
  const Ref<DungeonBlock> next = NextBlock(here, there);
  if (!next) return goal;
  // Looks for the pair of connected doorways between the two blocks. The point lies behind the one
  // that belongs to the next block, so the hero walks through both.
  for (const auto& doorway : next->Connectors())
    for (const auto& other : doorway->ConnectedTo())
      if (Contains(here->Connectors(), other)) return Behind(*doorway);
  return goal;
}

// The way must be level and of length 1, or the distances ahead aren't in metres.
bool StageWay::IsBladeComing(Vec3 here, Vec3 way) {
  constexpr float Nearest = 0.6f, Farthest = 2.4f, Span = 3.5f;
  static const LayerMask edges = Layers::Mask({"Ignore Raycast"});
  std::array<Ref<Collider>, 32> touched;
  const int count = Physics::Overlap(Shape::Sphere(Span), Pose{here + Vec3::Up}, touched, edges, Triggers::Include);
  for (const auto& one : std::span(touched).first(size_t(count))) {
    const auto harm = one->Find<DamageTrigger>();
    const auto* blade = harm ? harm->CustomDamageData.Get<DungeonTrapBlockable>() : nullptr;
    if (!blade) continue;
    const Vec3 to = Flat(one->Tf().Position() - here);
    const float ahead = Dot(to, way);
    // The last term compares the blade's travel with its offset from the path. A blade 1 m to the
    // right that moves left gives a negative product, so he waits. Once it is on the left and
    // still moves left, the product is positive and the path counts as free.
    if (ahead > Nearest && ahead < Farthest && Dot(blade->Travel, to - way * ahead) <= 0) return true;
  }
  return false;
}

bool StageWay::IsShutIn() { return !AmbushesThatAreOn().empty(); }

void StageWay::EndAmbushes() {
  for (const auto& ambush : AmbushesThatAreOn())
    for (const auto& statue : ambush->FindAllBelow<RotateStatueGatesLock>()) statue->Forward().SetLocalRotation({});
}
