/*
 * Runs a fight through stages that never go back: Begin starts the waves, the last PiperDown ends
 * them and ChieftainDown opens the room, while Solve jumps to the end from any stage.
 */
#include "game/dungeons/logic/rooms/hewn_cave_revel_fight.hpp"

#include <algorithm>
#include <cmath>

int HewnCaveRevelFight::RegenFor(int maxHealth) { return std::max(1, int(std::ceil(float(maxHealth) * RegenShare))); }

bool HewnCaveRevelFight::Begin() {
  if (_phase != Stage::Waiting) return false;
  _phase = Stage::Revel;
  _sinceWave = 0;
  return true;
}

int HewnCaveRevelFight::Tick(float seconds, int alive) {
  if (_phase != Stage::Revel) return 0;
  _sinceWave += seconds;
  if (_sinceWave < WaveInterval) return 0;
  _sinceWave -= WaveInterval;
  // The wave shrinks to the free places: with WaveSize 2 and 4 alive, 1 is due. A full room gets
  // 0, and its interval is used up all the same.
  return std::max(0, std::min(WaveSize, MaxAlive - alive));
}

bool HewnCaveRevelFight::PiperDown() {
  if (!PipesPlay()) return false;
  _pipersDown = std::min(Pipers, _pipersDown + 1);
  if (_pipersDown < Pipers) return false;
  _phase = Stage::Chieftain;
  return true;
}

bool HewnCaveRevelFight::ChieftainDown() {
  if (_phase != Stage::Chieftain) return false;
  _phase = Stage::Open;
  return true;
}

void HewnCaveRevelFight::Solve() {
  _pipersDown = Pipers;
  _phase = Stage::Open;
}
