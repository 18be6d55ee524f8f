// The fight with a giant whom only the loads of cranes hurt. Each crane counts once.
#pragma once
#include <algorithm>
#include <array>

#include "engine/math/scalar.hpp"

class EchoesColossusFight {
 public:
  static constexpr int Cranes = 3, Needed = 3;
  static constexpr int WavesFrom = 3, WaveCount = 2;  // from floor 3 on, his first two wounds call a wave each
  static constexpr int CrackStages = 3;

  explicit EchoesColossusFight(int floor) : _waves(floor >= WavesFrom) {}

  int Hits() const { return int(std::ranges::count(_spent, true)); }
  bool IsSolved() const { return Hits() >= Needed; }
  bool IsSpent(int crane) const { return IsCrane(crane) && _spent[size_t(crane)]; }

  int WaveAfterHit() const;  // the wave called by the latest hit; -1: none
  int CrackStage() const { return Hits() < 1 ? 0 : std::min(Hits() + 1, CrackStages); }
  int SignsLit() const { return Needed - Hits(); }
  int HealthLeft(int maxHealth) const;  // one share for each crane that hasn't hit him yet

  bool Hit(int crane);  // false if this crane can't hurt him any more
  void Solve() { _spent.fill(true); }

 private:
  static bool IsCrane(int crane) { return crane >= 0 && crane < Cranes; }

  std::array<bool, Cranes> _spent{};
  bool _waves;
};
