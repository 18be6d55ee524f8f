/*
 * Tracks how the marked statues come down. Cut counts one at once, while Hit only prepares it
 * until Slain follows. Both ways end in CountFallen, so each statue must get there only once.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_topple_marks.hpp"

#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/rolled_choice.hpp"

EchoesToppleMarks EchoesToppleMarks::Roll(const Guid& block, std::string_view key, int floor) {
  SplitMix64 stream = DungeonRolls::Stream(block, key, "topple");
  return EchoesToppleMarks(RollChoice(stream, Statues, MarksFor(floor)));
}

EchoesToppleMarks::EchoesToppleMarks(std::span<const int> marked) {
  for (int statue : marked)
    if (InRange(statue)) _statues[size_t(statue)].IsMarked = true;
  // Reading the flags back gives a list in ascending order without duplicates.
  for (int statue = 0; statue < Statues; ++statue)
    if (IsMarked(statue)) _sorted.push_back(statue);
}

ToppleStep EchoesToppleMarks::Cut(int statue) {
  if (!IsUntouched(statue)) return ToppleStep::Ignored;
  _statues[size_t(statue)].IsCut = true;
  // A wrong statue stays cut but adds nothing to the count.
  return IsMarked(statue) ? CountFallen() : ToppleStep::Wrong;
}

bool EchoesToppleMarks::Hit(int statue) {
  if (!IsUntouched(statue)) return false;
  _statues[size_t(statue)].IsHit = true;
  return true;
}

ToppleStep EchoesToppleMarks::Slain(int statue) {
  // After Solve, a statue that was hit may still be slain, and must not raise the count further.
  if (IsSolved() || !IsMarked(statue) || !IsHit(statue)) return ToppleStep::Ignored;
  if (std::exchange(_statues[size_t(statue)].IsSlain, true)) return ToppleStep::Ignored;
  return CountFallen();
}

ToppleStep EchoesToppleMarks::CountFallen() {
  ++_down;
  return IsSolved() ? ToppleStep::Solved : ToppleStep::Down;
}

void EchoesToppleMarks::Solve() {
  // Slain statues aren't marked as cut as well.
  for (Statue& statue : _statues) statue.IsCut |= statue.IsMarked && !statue.IsSlain;
  _down = Needed();
}
