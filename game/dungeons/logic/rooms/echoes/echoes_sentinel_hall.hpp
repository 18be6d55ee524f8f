// Winches lift the slab in front of the exit, but only some of them still have their rope. Stone sentinels hunt the
// hero meanwhile.
#pragma once
#include <array>
#include <span>
#include <string_view>

#include "engine/core/guid.hpp"
#include "engine/math/vector.hpp"

class EchoesSentinelHall {
 public:
  static constexpr int Winches = 5, Real = 3, Sentinels = 8;
  static constexpr float WindSeconds = 4;  // of winding, until a winch holds the slab
  static constexpr float StrikeShare = 0.35f, StrikeReach = 1.7f, StrikeHeight = 1.5f;
  static constexpr double RestSeconds = 3;  // of a sentinel that has struck
  static constexpr int WavesFrom = 5;       // the first floor with waves
  static int LiveFor(int floor) { return floor <= 3 ? 6 : floor <= 6 ? 7 : 8; }
  static bool Reaches(Vec3 sentinel, Vec3 hero);

  static EchoesSentinelHall Roll(const Guid& blockGuid, std::string_view key, int floor);
  // `real` has the numbers of the winches with a rope, `live` those of the sentinels that hunt.
  EchoesSentinelHall(std::span<const int> real, std::span<const int> live, int floor = 1);

  bool IsReal(int winch) const { return InWinches(winch) && _real[size_t(winch)]; }
  bool IsLive(int sentinel) const { return sentinel >= 0 && sentinel < Sentinels && _live[size_t(sentinel)]; }
  bool IsLocked(int winch) const { return Progress(winch) >= 1; }
  float Progress(int winch) const { return IsReal(winch) ? _wound[size_t(winch)] / WindSeconds : 0; }

  int Needed() const;
  int Wound() const;  // how many winches are fully wound
  bool IsSolved() const { return Wound() >= Needed(); }
  float GateLift() const;  // 0 to 1
  int Wave() const;        // the wave called by the last winch that has locked; -1: none

  bool Wind(int winch, float seconds);  // returns whether the winch holds now
  void Solve();

 private:
  static bool InWinches(int winch) { return winch >= 0 && winch < Winches; }

  std::array<bool, Winches> _real{};
  std::array<bool, Sentinels> _live{};
  std::array<float, Winches> _wound{};  // in seconds
  int _floor;
};
