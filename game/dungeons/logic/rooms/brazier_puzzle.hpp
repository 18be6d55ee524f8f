// Six braziers that must all burn, or all be out. On deeper floors three one-way channels join them in pairs: touching
// the brazier at a channel's source also changes the one at its end.
#pragma once
#include <array>
#include <string_view>
#include <utility>

#include "engine/core/guid.hpp"

class SplitMix64;

enum class BrazierGoal { LightAll, DouseAll };

class BrazierPuzzle {
 public:
  static constexpr std::array<std::pair<int, int>, 3> ChannelPairs{{{0, 1}, {2, 4}, {3, 5}}};

  static BrazierPuzzle Roll(const Guid& blockGuid, std::string_view puzzleGuid, bool linked);

  BrazierGoal Goal() const { return _goal; }
  bool Linked() const { return _linked; }
  int Touches() const { return _touches; }
  bool IsLit(int brazier) const { return InRange(brazier) && (_lit >> brazier & 1) != 0; }
  int LinkTarget(int brazier) const { return InRange(brazier) ? _target[size_t(brazier)] : -1; }  // -1: none
  bool ChannelFlowsFromA(int channel) const;
  bool IsRight(bool lit) const { return lit == (_goal == BrazierGoal::LightAll); }
  int Done() const;  // how many braziers are in the state that the goal needs
  bool IsSolved() const { return Done() == Braziers; }
  unsigned Mask() const { return _lit; }  // bit i: brazier i burns

  void Touch(int brazier);
  void Solve() { _lit = Solved(); }

 private:
  static constexpr int Braziers = 6;
  static constexpr unsigned AllLit = (1u << Braziers) - 1;
  static bool InRange(int brazier) { return brazier >= 0 && brazier < Braziers; }

  unsigned Solved() const { return _goal == BrazierGoal::LightAll ? AllLit : 0; }
  unsigned Toggles(int brazier) const;  // the braziers that a touch changes, as bits
  void SetStart(SplitMix64& stream);
  int MinimumTouches() const;

  BrazierGoal _goal = BrazierGoal::LightAll;
  bool _linked = false;
  int _touches = 0;
  unsigned _lit = 0;
  std::array<int, Braziers> _target{-1, -1, -1, -1, -1, -1};
  std::array<bool, 3> _channelFromA{};
};
