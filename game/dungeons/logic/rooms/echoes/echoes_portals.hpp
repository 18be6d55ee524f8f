// The waves of enemies that two halls of the quarry send on deep floors: the hall of gongs (EchoesChord) for each of
// the hero's first two mistakes, the hall of masks (EchoesChorus) for each of the first two masks that he breaks. Other
// trials have their own rules for waves.
#pragma once

namespace EchoesPortals {
inline constexpr int FromFloor = 7, Waves = 2;

// Returns the wave that the last of the mistakes calls, or -1.
constexpr int WaveAfter(int mistakes, int floor) {
  return floor >= FromFloor && mistakes >= 1 && mistakes <= Waves ? mistakes - 1 : -1;
}
}  // namespace EchoesPortals
