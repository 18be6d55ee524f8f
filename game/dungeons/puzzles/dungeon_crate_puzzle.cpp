/*
 * Shows the rolled crate rules in the room and feeds the hero's pushes back into them. Arrange
 * runs from the base class's SetUp once the rules exist; it restores the hollows and subscribes to
 * them. From then on a hollow that reports a crate leads to OnSlotFilled, which asks the rules
 * first and changes the scene only if they accept. An index into _slots or _crates is also the
 * index the rules use.
 */
#include "game/dungeons/puzzles/dungeon_crate_puzzle.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/world/pulling/movable_crate_intractable.hpp"
#include "game/world/pulling/movable_crate_slot.hpp"

REGISTER_TYPE(DungeonCratePuzzle);
DEBUG_COMMAND(&DungeonCratePuzzle::DebugPush,
              {.Description = "Put a crate into a hollow of a dungeon's crate room", .Options = {{"crate"}, {"slot"}}});

CratePuzzle DungeonCratePuzzle::Roll(const Guid& block, std::string_view key, int floor) const {
  return CratePuzzle::Roll(block, key, floor, CrateLayout::Of(_layout));
}

void DungeonCratePuzzle::Arrange() {
  for (int i = 0; i < int(_slots.size()); ++i) {
    const Slot& slot = _slots[size_t(i)];
    slot.Root->SetActive(Puzzle().IsSlotActive(i));
    slot.Hollow->Restore(Puzzle().IsSlotFilled(i));
    ShowFilled(i);
    // The index is captured by value, since the event fires long after the loop has ended.
    slot.Hollow->Filled.Add(this,
                            [this, i](MovableCrateSlot&, MovableCrateIntractable& crate) { OnSlotFilled(i, crate); });
  }
  for (int i = 0; auto crate : _crates) {
    // A crate used before the room was loaded again stays hidden; its hollow is shown as filled
    // instead.
    crate->Object().SetActive(Puzzle().IsCrateActive(i) && !Puzzle().IsCrateUsed(i));
    ++i;
  }
}

void DungeonCratePuzzle::ShowFilled(int index) {
  const Slot& slot = _slots[size_t(index)];
  const bool isFilled = Puzzle().IsSlotFilled(index);
  slot.Lit->SetActive(isFilled);
  slot.Mark->SetActive(!isFilled);
}

void DungeonCratePuzzle::OnSlotFilled(int slot, MovableCrateIntractable& crate) {
  const auto known = std::ranges::find(_crates, &crate);
  // A crate that isn't in _crates goes to the rules as -1. If they refuse the fill, nothing in the
  // room changes.
  if (!Puzzle().Fill(slot, known == _crates.end() ? -1 : int(known - _crates.begin()))) return;
  ShowFilled(slot);
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), _slots[size_t(slot)].Root->Tf().Position()).Detach();
  WakeRisen();
  // The rules are already updated here, so the last fill finds no task left and raises Updated
  // instead.
  if (HasTask())
    ShowTask();
  else
    Updated.RaiseLogged();
}

bool DungeonCratePuzzle::DebugPush(int crate, int slot) {
  // A negative crate turns into a huge size_t and fails the range check. IsRolled must come before
  // the calls to Puzzle, which dereferences the rules.
  const bool canGo = size_t(crate) < _crates.size() && _crates[size_t(crate)]->Running() && IsRolled() &&
                     Puzzle().IsSlotActive(slot) && !Puzzle().IsSlotFilled(slot);
  if (!canGo) return false;
  MovableCrateIntractable& moved = *_crates[size_t(crate)];
  // This only moves the crate, without its old speed. The fill still has to come from the hollow's
  // own event, so true means moved, not counted.
  moved.Body().SetVelocity({});
  moved.Tf().SetPosition(_slots[size_t(slot)].Root->Tf().Position());
  return true;
}

void DungeonCratePuzzle::Slot::Describe(Fields& f) {
  f("root", Root, Fill::Required);
  f("hollow", Hollow, Fill::Required);
  f("lit", Lit, Fill::Required);
  f("mark", Mark, Fill::Required);
}

void DungeonCratePuzzle::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("layout", _layout);
  f("taskKey", _taskKey);
  f("slots", _slots);
  f("crates", _crates);
}
