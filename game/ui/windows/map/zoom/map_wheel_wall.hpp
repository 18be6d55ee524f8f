// Stops the wheel at the wall between the two views of the map. To cross the wall, the player must begin a new stroke.
#pragma once
#include <array>
#include <optional>

#include "engine/math/vector.hpp"

class Fields;

// A stroke begins after a pause, or when the wheel speeds up again: a trackpad may still glide when a new push begins.
class MapWheelWall {
 public:
  // Whether the wall stops the wheel now. To be called in every frame, with unscaled times and how far the wheel has
  // turned in either direction.
  bool Stops(double time, double deltaTime, float amount, bool atWall);

  void Describe(Fields& f);

 private:
  static constexpr double SpeedSpanSeconds = 0.025, HitchSeconds = 0.05, UsualFrameBlend = 0.1;
  static constexpr size_t RecentCount = 12;
  struct Sample {
    double Time = 0;
    float Amount = 0;
  };

  bool IsFrameUnreliable(double deltaTime, float amount);
  void Remember(Sample sample, double deltaTime);
  std::optional<double> SpeedAt(double time) const;
  void TrackSpeed(double speed, double time);

  float _quietSeconds = 0.2f, _speedUp = 3, _minShareOfTopSpeed = 0.25f;

  std::array<Sample, RecentCount> _recent;  // the newest first
  size_t _recentCount = 0;
  double _scrollStartedAt = -Infinity, _movedAt = -Infinity;
  bool _hasSpeed = false, _afterHitch = false;
  double _topSpeed = 0, _lowSpeed = 0, _lowSpeedAt = 0;
  double _usualDeltaTime = 1. / 60;
};
