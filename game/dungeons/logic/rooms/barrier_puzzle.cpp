/*
 * Keeps the state of three pylons, of which one at a time can be held. Start begins a hold, Tick
 * adds time to it each frame, and the hold ends in Cancel or, after two seconds, in SwitchOff.
 * Roll prepares the enemy waves that follow the guards.
 */
#include "game/dungeons/logic/rooms/barrier_puzzle.hpp"

#include <algorithm>
#include <utility>

#include "game/dungeons/logic/dungeon_rolls.hpp"

namespace {
constexpr double HoldSeconds = 2;
constexpr int ExtraWaveSize = 2;
}  // namespace

BarrierPuzzle BarrierPuzzle::Roll(const Guid& blockGuid, std::string_view key, int floor) {
  SplitMix64 stream = DungeonRolls::Stream(blockGuid, key, "barrier");
  BarrierPuzzle puzzle;
  puzzle._waves = WavesFor(floor);
  for (int pylon = 0; pylon < Pylons; ++pylon)
    for (int extra = 1; extra < puzzle._waves; ++extra) {
      AmbushWave& wave = puzzle._pylons[size_t(pylon)].ExtraWaves.emplace_back();
      for (int i = 0; i < ExtraWaveSize; ++i) wave.push_back(AmbushSpawn::Roll(stream, pylon));
    }
  return puzzle;
}

std::span<const AmbushWave> BarrierPuzzle::ExtraWaves(int pylon) const {
  if (!InRange(pylon)) return {};
  return _pylons[size_t(pylon)].ExtraWaves;
}

double BarrierPuzzle::HoldProgress() const { return _holding < 0 ? 0 : std::min(1.0, _held / HoldSeconds); }

int BarrierPuzzle::Off() const { return int(std::ranges::count(_pylons, true, &Pylon::Off)); }

bool BarrierPuzzle::Start(int pylon, bool& wakes) {
  wakes = false;
  if (!CanStart(pylon)) return false;
  // Woken outlasts a cancelled hold, so a second try at the same pylon doesn't wake its guards
  // again.
  wakes = !std::exchange(_pylons[size_t(pylon)].Woken, true);
  _holding = pylon;
  _held = 0;
  return true;
}

// Cancelled and Done are each returned once per hold; after that the answer is Idle until the next
// Start. Ticks of 1.5 and 0.6 seconds give Holding and then Done.
BarrierHold BarrierPuzzle::Tick(double seconds, bool keepsOn) {
  if (_holding < 0) return BarrierHold::Idle;
  if (!keepsOn) {
    Cancel();
    return BarrierHold::Cancelled;
  }
  _held += std::max(seconds, 0.0);
  if (_held < HoldSeconds) return BarrierHold::Holding;
  SwitchOff(_holding);
  return BarrierHold::Done;
}

void BarrierPuzzle::Cancel() {
  _holding = -1;
  _held = 0;
}

void BarrierPuzzle::SwitchOff(int pylon) {
  if (!InRange(pylon)) return;
  _pylons[size_t(pylon)].Woken = _pylons[size_t(pylon)].Off = true;
  if (_holding == pylon) Cancel();
}

void BarrierPuzzle::Solve() {
  for (Pylon& pylon : _pylons) pylon.Off = true;
  Cancel();
}
