// Three pylons that each have to be held for a while. Touching one for the first time wakes its guards.
#pragma once
#include "game/dungeons/logic/rooms/ambush_plan.hpp"

enum class BarrierHold { Idle, Holding, Cancelled, Done };

class BarrierPuzzle {
 public:
  static constexpr int Pylons = 3;
  static constexpr float Reach = 3;  // metres from the pylon, beyond which the player lets go

  static BarrierPuzzle Roll(const Guid& blockGuid, std::string_view key, int floor);
  static int WavesFor(int floor) { return floor < 5 ? 1 : 2; }

  int Waves() const { return _waves; }  // at each pylon; its guards are the first
  bool IsOff(int pylon) const { return InRange(pylon) && _pylons[size_t(pylon)].Off; }
  bool IsWoken(int pylon) const { return InRange(pylon) && _pylons[size_t(pylon)].Woken; }
  std::span<const AmbushWave> ExtraWaves(int pylon) const;
  int Holding() const { return _holding; }  // the pylon held, or -1
  double HoldProgress() const;              // from 0 to 1
  int Off() const;                          // how many pylons are off
  bool IsSolved() const { return Off() == Pylons; }

  bool CanStart(int pylon) const { return InRange(pylon) && !IsOff(pylon) && _holding < 0; }
  bool Start(int pylon, bool& wakes);              // sets `wakes` to whether it is the pylon's first touch
  BarrierHold Tick(double seconds, bool keepsOn);  // each frame; `keepsOn`: the player is still there, unhurt
  void Cancel();
  void SwitchOff(int pylon);
  void Solve();

 private:
  struct Pylon {
    bool Off = false, Woken = false;
    std::vector<AmbushWave> ExtraWaves;
  };
  static bool InRange(int pylon) { return pylon >= 0 && pylon < Pylons; }

  std::array<Pylon, Pylons> _pylons;
  int _waves = 1;
  int _holding = -1;
  double _held = 0;
};
