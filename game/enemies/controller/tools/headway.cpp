/*
 * Compares the steps an enemy makes with the ground it gains, and makes it wait when it steps
 * without getting on.
 */
#include "game/enemies/controller/tools/headway.hpp"

#include "engine/core/time.hpp"

namespace {
constexpr double PauseSeconds = 0.5, FirstWait = 1.5, LongestWait = 3;
constexpr float PatienceSeconds = 1.2f, GetsOnBy = 0.2f, StridesInVain = 1, AnotherPlace = 1;
}  // namespace

bool Headway::IsLost(Vec3 place, Vec3 goal, float stride) {
  const double now = Time::Now();
  const bool isNew = now > std::exchange(_askedAt, now) + PauseSeconds;
  if (!isNew && now < _waitsUntil && Distance(goal, _missed) < AnotherPlace) return true;

  const bool hasWaited = std::exchange(_waitsUntil, 0) > 0;
  const bool getsOn = isNew || Length(Flat(place - _from)) > GetsOnBy;
  if (getsOn) _nextWait = FirstWait;
  if (getsOn || hasWaited) Begin(place);
  _strides += stride;
  if (stride > 0) _seconds += float(Time::Delta());
  // Lost means at least 1.2 seconds and 1 metre of steps, all within 0.2 of `_from`.
  if (_seconds < PatienceSeconds || _strides < StridesInVain) return false;
  _waitsUntil = now + _nextWait;
  // Waits last 1.5, 3 and again 3 seconds, until real progress resets them.
  _nextWait = std::min(2 * _nextWait, LongestWait);
  _missed = goal;
  return true;
}

void Headway::Begin(Vec3 place) {
  _from = place;
  _strides = _seconds = 0;
}
