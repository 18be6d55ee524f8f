// The rules of a sunken causeway: each windlass raises one span of it, and calls harpies while it turns.
#pragma once
#include <array>

enum class CausewayWind { Ignored, Winding, Raised, Solved };

class EchoesCausewayRite {
 public:
  static constexpr int Windlasses = 3;
  // Seconds of winding until a span is raised, and metres that it lies too deep at first.
  static constexpr float WindSeconds = 5, SpanDrop = 9;
  static constexpr int HarpiesPerWave = 2, MaxAlive = 4;
  static constexpr int StormFrom = 7;  // from this floor on, the last wave of windlass 2 (of 0 to 2) has a leader

  explicit EchoesCausewayRite(int floor) : _floor(floor) {}

  CausewayWind Wind(int windlass, float seconds);
  int NextWave(int windlass);  // the wave that the windlass calls now; -1: none
  void Solve();

  bool IsSolved() const { return _raised == Windlasses; }
  int Raised() const { return _raised; }
  bool IsRaised(int windlass) const { return InRange(windlass) && _wound[size_t(windlass)] >= WindSeconds; }
  float Progress(int windlass) const { return InRange(windlass) ? _wound[size_t(windlass)] / WindSeconds : 0; }
  float SpanDepth(int windlass) const { return (1 - Progress(windlass)) * SpanDrop; }

  int WavesPerWindlass() const { return _floor < 6 ? 1 : 2; }
  int TotalWaves() const { return Windlasses * WavesPerWindlass(); }
  bool StormLeads(int wave) const { return _floor >= StormFrom && wave == TotalWaves() - 1; }
  static int Divers(int alive);  // how many come in a wave while `alive` of the earlier ones live

 private:
  static bool InRange(int windlass) { return windlass >= 0 && windlass < Windlasses; }

  std::array<float, Windlasses> _wound{};  // seconds
  std::array<int, Windlasses> _wavesCalled{};
  int _floor, _raised = 0;
};
