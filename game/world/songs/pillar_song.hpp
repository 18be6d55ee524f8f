// An order in which pillars have to be struck, and how far the player has come in it.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/random.hpp"

class PillarSong {
 public:
  enum class HitResult : uint8_t { Correct, Repeat, Wrong, Solved, AlreadySolved };

  PillarSong(int pillarCount, RandomStream& random);

  const std::vector<int>& Order() const { return _order; }
  int Progress() const { return _progress; }
  bool IsSolved() const { return _isSolved; }
  bool IsLit(int pillar) const;  // whether the pillar was struck in the right order in this attempt

  HitResult Hit(int pillar);
  void Restart() { _progress = 0; }
  void MarkSolved();

 private:
  std::vector<int> _order;
  int _progress = 0;
  bool _isSolved = false;
};
