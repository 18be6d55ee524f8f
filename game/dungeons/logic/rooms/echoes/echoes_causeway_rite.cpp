/*
 * Adds up the winding time of each windlass in Wind, from which NextWave works out which harpy
 * wave is due.
 */
#include "game/dungeons/logic/rooms/echoes/echoes_causeway_rite.hpp"

#include <algorithm>

CausewayWind EchoesCausewayRite::Wind(int windlass, float seconds) {
  if (!InRange(windlass) || IsRaised(windlass)) return CausewayWind::Ignored;
  float& wound = _wound[size_t(windlass)];
  wound = std::min(WindSeconds, wound + std::max(0.f, seconds));
  if (wound < WindSeconds) return CausewayWind::Winding;
  ++_raised;
  return IsSolved() ? CausewayWind::Solved : CausewayWind::Raised;
}

int EchoesCausewayRite::NextWave(int windlass) {
  constexpr float Marks[] = {0, 0.5f};  // the progress that calls the first and the second wave
  if (!InRange(windlass)) return -1;
  int& called = _wavesCalled[size_t(windlass)];
  // The count is checked first, which keeps the index within Marks. From floor 6 on, windlass 2
  // calls its second wave after more than 2.5 seconds: 1 + 2 * 2 = wave 5.
  if (called >= WavesPerWindlass() || Progress(windlass) <= Marks[called]) return -1;
  return called++ + windlass * WavesPerWindlass();
}

void EchoesCausewayRite::Solve() {
  _wound.fill(WindSeconds);
  _wavesCalled.fill(WavesPerWindlass());
  _raised = Windlasses;
}

int EchoesCausewayRite::Divers(int alive) { return std::clamp(MaxAlive - alive, 0, HarpiesPerWave); }
