/*
 * Holds the grids of two crate rooms and the state of a puzzle played on one of them. Roll draws
 * which slots and crates take part, as indices into the layout's lists. Fill then records
 * progress, and the puzzle is solved once as many slots are filled as were drawn.
 */
#include "game/dungeons/logic/rooms/crate_puzzle.hpp"

#include <fmt/format.h>

#include <algorithm>

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/rolled_choice.hpp"

namespace {

// A slot or crate is known by its position in these lists, so reordering one changes which cells a
// roll selects.
constexpr CrateCell CryptSlots[]{{-2, -1}, {2, -1}, {0, 1}, {-2, -5}, {2, -5}};
constexpr CrateCell CryptCrates[]{{-3, -6}, {3, -6}, {-3, -3}, {3, -3}, {0, -4}, {-3, 1}};
constexpr CrateCell CryptBlocked[]{{-1, -7}, {1, -7},  {-2, -7}, {2, -7}, {-3, -7}, {-4, -7}, {4, -7},
                                   {-4, -5}, {-4, -4}, {-4, -3}, {4, -6}, {4, -5},  {4, -4},  {-4, -1},
                                   {-4, 0},  {-4, 1},  {4, -1},  {4, 0},  {4, 1},   {-1, 2},  {1, 2},
                                   {-2, 2},  {2, 2},   {-3, 2},  {3, 2},  {-4, 2},  {4, 2}};

constexpr CrateCell EchoesSlots[]{{-1, -2}, {1, -2}, {0, -4}};
constexpr CrateCell EchoesCrates[]{{3, -5}, {3, 1}, {0, -7}, {-2, -7}};
constexpr CrateCell EchoesBlocked[]{{3, -3},  {4, -1},  {-4, 0}, {-4, -2}, {2, -6},  {2, -8},  {-4, -4},
                                    {-4, -5}, {-4, -7}, {4, 2},  {4, -8},  {-4, -8}, {-4, 2},  {4, 1},
                                    {4, 0},   {4, -7},  {-4, 1}, {-4, -1}, {3, -8},  {-3, -4}, {3, -4}};

// Below floor 5, 3 of the 5 slots and 3 of the 6 crates take part; from floor 5, 4 of each.
constexpr CrateLayout Crypt{.MinX = -4,
                            .MaxX = 4,
                            .MinZ = -7,
                            .MaxZ = 2,
                            .Entry = {0, -7},
                            .Slots = CryptSlots,
                            .CrateSpots = CryptCrates,
                            .Blocked = CryptBlocked,
                            .MoreCratesFromFloor = 5,
                            .FewCrates = 3,
                            .ManyCrates = 4};
// Below floor 3, 2 of the 3 slots take part. From floor 3 all three do, with 3 of the 4 crates.
constexpr CrateLayout EchoesFoundation{.MinX = -4,
                                       .MaxX = 4,
                                       .MinZ = -8,
                                       .MaxZ = 2,
                                       .Entry = {-4, -6},
                                       .Slots = EchoesSlots,
                                       .CrateSpots = EchoesCrates,
                                       .Blocked = EchoesBlocked,
                                       .MoreCratesFromFloor = 3,
                                       .FewCrates = 2,
                                       .ManyCrates = 3};

}  // namespace

// The cell {-3, -6} is at -7.5 and -15 metres.
std::string CrateCell::ToString() const { return fmt::format("({}, {})", MetresX(), MetresZ()); }

// The layouts are constants that last as long as the program, so a puzzle can keep a pointer to
// one.
const CrateLayout& CrateLayout::Of(CrateLayoutKind kind) {
  return kind == CrateLayoutKind::EchoesFoundation ? EchoesFoundation : Crypt;
}

CratePuzzle CratePuzzle::Roll(const Guid& blockGuid, std::string_view puzzleGuid, int floor,
                              const CrateLayout& layout) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, puzzleGuid, "crates");
  CratePuzzle puzzle(layout);
  puzzle._slots = RollChoice(stream, int(layout.Slots.size()), layout.CountFor(floor));
  // Uses the same count as the slots, so there is one crate for each. It must stay the second
  // draw, or both choices change.
  puzzle._crates = RollChoice(stream, int(layout.CrateSpots.size()), layout.CountFor(floor));
  return puzzle;
}

// The binary search relies on the rolled indices being in ascending order.
bool CratePuzzle::IsSlotActive(int slot) const { return std::ranges::binary_search(_slots, slot); }
bool CratePuzzle::IsCrateActive(int crate) const { return std::ranges::binary_search(_crates, crate); }

bool CratePuzzle::Fill(int slot, int crate) {
  // The insertion is also the test for a slot that is already full, so filling it twice returns
  // false and leaves the crates as they were.
  if (!IsSlotActive(slot) || !_filledSlots.insert(slot).second) return false;
  if (crate >= 0) _usedCrates.insert(crate);
  return true;
}

void CratePuzzle::FillAll() {
  // Slots filled earlier stay as they are, since a set ignores duplicates.
  _filledSlots.insert(_slots.begin(), _slots.end());
  _usedCrates.insert(_crates.begin(), _crates.end());
}
