#include "engine/sound/synth/echo.hpp"

#include <cmath>

Echo::Echo(float seconds, float rate, int ear) {
  constexpr float Walls[] = {0.0297f, 0.0371f, 0.0411f, 0.0437f}, Corners[] = {0.005f, 0.0017f};  // delays in seconds
  const float other = float(ear) * 0.0007f;
  for (float way : Walls)
    _walls.push_back(
        {.Way = std::vector<float>(size_t((way + other) * rate)), .Kept = std::exp(-6.9f * way / seconds)});
  for (float way : Corners)
    _corners.push_back({.Way = std::vector<float>(size_t((way + other) * rate) + 1), .Kept = 0.6f});
}

float Echo::operator()(float in) {
  float out = 0;
  for (Loop& wall : _walls) {
    float& place = wall.Way[wall.At];
    out += place / 4;
    wall.Dull += (place - wall.Dull) * 0.65f;
    place = in + wall.Dull * wall.Kept;
    wall.At = wall.At + 1 == wall.Way.size() ? 0 : wall.At + 1;
  }
  for (Loop& corner : _corners) {
    float& place = corner.Way[corner.At];
    float late = place - corner.Kept * out;
    place = out + corner.Kept * late;
    out = late;
    corner.At = corner.At + 1 == corner.Way.size() ? 0 : corner.At + 1;
  }
  return out;
}
