// Sluice wheels that drain a flooded room. They have to be turned in the order of their prongs; a wrong one lets the
// water rise again.
#pragma once
#include <string_view>
#include <vector>

#include "engine/core/guid.hpp"

enum class TideTurn : uint8_t { Ignored, Lowered, Surge, Opened };

class HewnCaveTidePuzzle {
 public:
  static constexpr std::string_view Purpose = "tide-prongs";
  static constexpr float TopLevel = -0.3f, TotalDrop = 1.5f;  // metres: the height when full, and how far it sinks

  static constexpr int WheelsFor(int floor) { return floor < 5 ? 3 : 4; }
  static float LevelAt(int progress, int wheels);

  static HewnCaveTidePuzzle Roll(const Guid& block, std::string_view key, int floor);
  HewnCaveTidePuzzle(int floor, double unit);

  int Wheels() const { return int(_prongs.size()); }
  const std::vector<int>& Prongs() const { return _prongs; }  // of each wheel, from 1
  int Progress() const { return _progress; }
  float Level() const { return LevelAt(_progress, Wheels()); }
  bool IsSolved() const { return _progress >= Wheels(); }
  bool IsTurned(int wheel) const { return Has(wheel) && _progress >= _prongs[size_t(wheel)]; }
  int NextWheel() const;  // -1 once it is solved

  TideTurn Turn(int wheel);
  void Solve() { _progress = Wheels(); }

 private:
  bool Has(int wheel) const { return wheel >= 0 && wheel < Wheels(); }

  std::vector<int> _prongs;
  int _progress = 0;
};
