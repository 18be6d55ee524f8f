// Eight statues, of which some are marked. The gates unlock once those are down: cut loose at their stakes, or struck
// awake and slain.
#pragma once
#include <array>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

enum class ToppleStep { Ignored, Down, Solved, Wrong };

class EchoesToppleMarks {
 public:
  static constexpr int Statues = 8;
  static constexpr float HoldSeconds = 1;   // of work at the stake, until the rope is cut
  static constexpr float HoldReach = 2.5f;  // metres, like WakeDistance
  static constexpr float WakeDistance = 4;

  static constexpr bool HoldDone(float held) { return held >= HoldSeconds; }
  static constexpr bool HoldBroken(float distance) { return distance > HoldReach; }
  static constexpr bool WakesAt(float distance) { return distance <= WakeDistance; }
  static constexpr bool InRange(int statue) { return statue >= 0 && statue < Statues; }
  static constexpr bool WakesOnHit(bool armed, bool managed, bool byHero) { return byHero && (armed || managed); }

  static constexpr int MarksFor(int floor) { return floor < 3 ? 3 : floor < 6 ? 4 : 5; }
  static EchoesToppleMarks Roll(const Guid& block, std::string_view key, int floor);
  explicit EchoesToppleMarks(std::span<const int> marked);

  const std::vector<int>& Marked() const { return _sorted; }
  int Needed() const { return int(_sorted.size()); }
  int Down() const { return _down; }  // of the marked ones
  bool IsSolved() const { return _down >= Needed(); }

  bool IsMarked(int statue) const { return Is(statue, &Statue::IsMarked); }
  bool IsCut(int statue) const { return Is(statue, &Statue::IsCut); }
  bool IsHit(int statue) const { return Is(statue, &Statue::IsHit); }
  bool IsLit(int statue) const { return IsMarked(statue) && !IsCut(statue) && !IsHit(statue); }
  bool IsToppled(int statue) const { return IsMarked(statue) && IsCut(statue); }
  bool IsAwake(int statue) const { return IsHit(statue) || (IsCut(statue) && !IsMarked(statue)); }

  ToppleStep Cut(int statue);  // cuts the statue's rope: a marked statue falls, any other wakes
  bool Hit(int statue);        // whether the blow wakes it
  ToppleStep Slain(int statue);
  void Solve();

 private:
  struct Statue {
    bool IsMarked = false, IsCut = false, IsHit = false, IsSlain = false;
  };
  bool Is(int statue, bool Statue::*what) const { return InRange(statue) && _statues[size_t(statue)].*what; }
  bool IsUntouched(int statue) const { return InRange(statue) && !IsSolved() && !IsCut(statue) && !IsHit(statue); }
  ToppleStep CountFallen();

  std::array<Statue, Statues> _statues;
  std::vector<int> _sorted;
  int _down = 0;
};
