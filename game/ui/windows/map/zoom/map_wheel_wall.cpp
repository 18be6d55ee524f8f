/*
 * Decides from recent wheel turns when a stroke began, and stops it at the wall if it was already
 * moving the map. Remember starts a stroke after a pause; TrackSpeed starts one when the speed
 * rises again.
 */
#include "game/ui/windows/map/zoom/map_wheel_wall.hpp"

#include "engine/data/fields.hpp"

void MapWheelWall::Describe(Fields& f) {
  f("quietSeconds", _quietSeconds);
  f("speedUp", _speedUp);
  f("minShareOfTopSpeed", _minShareOfTopSpeed);
}

bool MapWheelWall::Stops(double time, double deltaTime, float amount, bool atWall) {
  const bool isUnreliable = IsFrameUnreliable(deltaTime, amount);
  if (amount == 0) return false;
  Remember({time, amount}, deltaTime);
  if (const auto speed = SpeedAt(time); speed && !isUnreliable) TrackSpeed(*speed, time);

  // A stroke begun at 1.0 that last moved the map at 1.3 is stopped; one begun at 2.0 passes.
  if (atWall && _scrollStartedAt <= _movedAt) return true;
  _movedAt = time;
  return false;
}

// Whether the speed can't be trusted: after a long frame, all turns of the wheel arrive at once and look like a push.
bool MapWheelWall::IsFrameUnreliable(double deltaTime, float amount) {
  if (deltaTime > std::max(3 * _usualDeltaTime, HitchSeconds)) {
    _afterHitch = true;
    return true;
  }
  _usualDeltaTime += (deltaTime - _usualDeltaTime) * UsualFrameBlend;
  return std::exchange(_afterHitch, _afterHitch && amount == 0);
}

void MapWheelWall::Remember(Sample sample, double deltaTime) {
  if (_recentCount == 0 || sample.Time - deltaTime - _recent.front().Time > _quietSeconds) {
    _scrollStartedAt = sample.Time;
    _hasSpeed = false;
    _recentCount = 0;
  }
  std::shift_right(_recent.begin(), _recent.end(), 1);
  _recent.front() = sample;
  _recentCount = std::min(_recentCount + 1, RecentCount);
}

std::optional<double> MapWheelWall::SpeedAt(double time) const {
  double sum = 0;
  for (const Sample& sample : std::span(_recent).first(_recentCount)) {
    // This sample's own amount is left out, as it was turned before the measured span.
    if (time - sample.Time >= SpeedSpanSeconds) return sum / (time - sample.Time);
    sum += sample.Amount;
  }
  return std::nullopt;
}

void MapWheelWall::TrackSpeed(double speed, double time) {
  // With a top speed of 100 and a low of 20, a new push needs max(3 * 20, 0.25 * 100) = 60 by
  // default.
  const bool isNewPush = _hasSpeed && speed >= _speedUp * _lowSpeed && speed >= _minShareOfTopSpeed * _topSpeed;
  if (isNewPush) _scrollStartedAt = _lowSpeedAt;
  const bool isPeak = !_hasSpeed || isNewPush || speed > _topSpeed;
  if (isPeak) _topSpeed = speed;
  if (isPeak || speed <= _lowSpeed) {
    _lowSpeed = speed;
    _lowSpeedAt = time;
  }
  _hasSpeed = true;
}
