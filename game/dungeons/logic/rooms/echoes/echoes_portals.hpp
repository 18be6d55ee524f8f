// Deeper down a trial of the quarry answers the hero's first two mistakes with a wave of enemies each.
#pragma once

namespace EchoesPortals {
inline constexpr int FromFloor = 7, Waves = 2;

// -1: none
constexpr int WaveAfter(int mistakes, int floor) {
  return floor >= FromFloor && mistakes >= 1 && mistakes <= Waves ? mistakes - 1 : -1;
}
}  // namespace EchoesPortals
