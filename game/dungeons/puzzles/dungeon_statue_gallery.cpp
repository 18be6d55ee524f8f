/*
 * Rolls which statue is the key and how far each one starts turned, then sets up locks and hints
 * to match.
 */
#include "game/dungeons/puzzles/dungeon_statue_gallery.hpp"

#include "game/dungeons/logic/rooms/ambush_plan.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

REGISTER_TYPE(DungeonStatueGallery);

void DungeonStatueGallery::Initialize(const PlacedDungeonBlock& block) {
  // Nothing is stored here: the roll gets just the block's guid and the gallery's own.
  const GalleryPlan plan = GalleryPlan::Roll(block.BlockGuid, _guid.ToString());
  for (int i = 0; const Statue& statue : _statues) {
    const bool isKey = i == plan.Key();
    // The other statues get null, so turning them doesn't act on these gates.
    statue.Lock->SetGates(isKey ? Ref<ILockable>(_gates) : nullptr);  // the lock joins the gates in its first frame
    statue.Lock->Forward().SetLocalRotation(Quat::Euler(0, float(plan.StartOffset(i)), 0));
    statue.Hint->SetActive(isKey);
    ++i;
  }
}

void DungeonStatueGallery::Statue::Describe(Fields& f) {
  f("lock", Lock, Fill::Required);
  f("hint", Hint, Fill::Required);
}

void DungeonStatueGallery::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("gates", _gates, Fill::Required);
  f("statues", _statues);
}
