/*
 * Stores the six braziers as bits, so that a touch is an exclusive-or with the bits it changes.
 * Roll draws the goal, then the channels' directions, then a start, which it checks with a search
 * for the shortest solution. Solved gives the pattern that the others compare with.
 */
#include "game/dungeons/logic/rooms/brazier_puzzle.hpp"

#include <bit>

#include "game/dungeons/logic/dungeon_rolls.hpp"

BrazierPuzzle BrazierPuzzle::Roll(const Guid& blockGuid, std::string_view puzzleGuid, bool linked) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, puzzleGuid, "braziers");
  BrazierPuzzle puzzle;
  puzzle._linked = linked;
  puzzle._goal = stream.NextDouble() < 0.5 ? BrazierGoal::DouseAll : BrazierGoal::LightAll;
  if (linked)
    for (size_t channel = 0; channel < ChannelPairs.size(); ++channel) {
      auto [a, b] = ChannelPairs[channel];
      bool fromA = puzzle._channelFromA[channel] = stream.NextDouble() < 0.5;
      // If channel {2, 4} flows from its first end, touching 2 changes 2 and 4, while touching 4
      // changes only 4.
      puzzle._target[size_t(fromA ? a : b)] = fromA ? b : a;
    }

  // A start that one touch would solve is no puzzle.
  for (int tries = 0; tries < 32; ++tries) {
    puzzle.SetStart(stream);
    if (puzzle.MinimumTouches() > 1) return puzzle;
  }
  // Braziers 0 and 3 share no channel, so no single touch can put both right. This start needs no
  // further check.
  constexpr unsigned unjoined = 1u << 0 | 1u << 3;
  puzzle._lit = puzzle.Solved() ^ unjoined;
  return puzzle;
}

bool BrazierPuzzle::ChannelFlowsFromA(int channel) const {
  return channel >= 0 && size_t(channel) < _channelFromA.size() && _channelFromA[size_t(channel)];
}

// The exclusive-or leaves a bit for each wrong brazier: with all to be lit and a mask of 001111,
// two are wrong and 4 are done.
int BrazierPuzzle::Done() const { return Braziers - std::popcount(_lit ^ Solved()); }

void BrazierPuzzle::Touch(int brazier) {
  if (!InRange(brazier)) return;
  _lit ^= Toggles(brazier);
  _touches++;
}

unsigned BrazierPuzzle::Toggles(int brazier) const {
  int target = LinkTarget(brazier);
  return 1u << brazier | (target < 0 ? 0 : 1u << target);
}

void BrazierPuzzle::SetStart(SplitMix64& stream) {
  std::array order{0, 1, 2, 3, 4, 5};
  stream.Shuffle(order);
  // Gives 2 to 4 wrong braziers, all different because they come from a shuffled list.
  int wrong = 2 + stream.NextInt(3);
  _lit = Solved();
  for (int i = 0; i < wrong; ++i) _lit ^= 1u << order[size_t(i)];
}

// A breadth-first search over the states of the six braziers. Returns -1 if the goal can't be reached.
int BrazierPuzzle::MinimumTouches() const {
  std::array<int, AllLit + 1> distance;
  distance.fill(-1);
  distance[_lit] = 0;
  // Each of the 64 states is queued at most once, as its distance is set on first sight, so the
  // queue can't overflow.
  std::array<unsigned, AllLit + 1> queue{_lit};
  for (size_t next = 0, end = 1; next < end; ++next) {
    unsigned state = queue[next];
    if (state == Solved()) return distance[state];
    for (int brazier = 0; brazier < Braziers; ++brazier) {
      unsigned reached = state ^ Toggles(brazier);
      if (distance[reached] >= 0) continue;
      distance[reached] = distance[state] + 1;
      queue[end++] = reached;
    }
  }
  return -1;
}
