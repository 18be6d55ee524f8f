// A wheel that the hero treads until a slab is up. The wheel jams while an enemy stands on it with him, and enemies
// keep coming once he has begun.
#pragma once
#include <algorithm>

#include "engine/math/scalar.hpp"
#include "game/dungeons/logic/rooms/floor_gate.hpp"

enum class TreadState { Idle, Treading, Jammed, Raised };

class EchoesTreadwheelTrial {
 public:
  static constexpr double WaveSeconds = 15;
  // A wave raises the number of living enemies to `MaxAlive`, but sends at most `Heaps`. Portals add others.
  static constexpr int MaxAlive = 5, Heaps = 3;
  static constexpr int OverseerFrom = 3, PortalsFrom = 5;

  static constexpr float NeededFor(int floor, bool endless) {
    if (endless || floor >= 6) return 125;
    return floor >= 3 ? 100 : 75;
  }
  static constexpr int WaveSize(int alive) { return std::clamp(MaxAlive - alive, 0, Heaps); }

  EchoesTreadwheelTrial(int floor, bool endless)
      : _needed(NeededFor(floor, endless)),
        _overseer(FloorGate::IsOpen(OverseerFrom, floor, endless)),
        _portals(FloorGate::IsOpen(PortalsFrom, floor, endless)) {}

  float Needed() const { return _needed; }  // seconds
  float Trodden() const { return _trodden; }
  float Lift() const { return Clamp01(_trodden / _needed); }
  int SecondsLeft() const { return CeilToInt(_needed - _trodden); }
  bool Overseer() const { return _overseer; }
  bool PortalWave(int wave) const { return _portals && wave % 2 == 1; }
  bool Started() const { return _started; }
  bool IsSolved() const { return _trodden >= _needed; }

  TreadState Tread(float seconds, bool heroOn, bool enemyOn) {
    if (IsSolved()) return TreadState::Raised;
    if (!heroOn) return TreadState::Idle;
    _started = true;
    if (enemyOn) return TreadState::Jammed;
    _trodden = std::min(_needed, _trodden + std::max(0.f, seconds));
    return IsSolved() ? TreadState::Raised : TreadState::Treading;
  }
  void Solve() {
    _started = true;
    _trodden = _needed;
  }

 private:
  float _needed, _trodden = 0;
  bool _overseer, _portals, _started = false;
};
