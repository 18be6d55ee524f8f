/*
 * Finds where scattered items land and how fast to launch them there.
 */
#include "game/dungeons/logic/run/loot_throw.hpp"

#include <algorithm>
#include <cmath>

LootThrow::Offset LootThrow::SpreadOffset(int index, double startAngle, double spread) {
  constexpr double goldenAngle = 2.399963229728653;
  int i = std::max(index, 0);
  spread = std::max(spread, 0.0);
  double angle = i * goldenAngle + startAngle;
  // The square root spreads items evenly over the area. With a spread of 1, index 0 lands about
  // 0.3 away, and from index 5 on the limit holds.
  double radius = std::min(std::sqrt(i + 0.5) * (spread * 0.43), spread);
  return {std::cos(angle) * radius, std::sin(angle) * radius};
}

LootThrow::Velocity LootThrow::LaunchVelocity(double dx, double dy, double dz, double seconds, double gravityY) {
  double t = std::max(seconds, 0.05);
  // Makes up for gravity during the flight: level ground, 1 second and a gravityY of -10 need 5
  // upwards.
  return {dx / t, dy / t - 0.5 * gravityY * t, dz / t};
}
