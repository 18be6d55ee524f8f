// The last few places where the hero stood on ground that one can walk on: where a revive puts him.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "engine/math/vector.hpp"

class NavMeshHistory {
 public:
  static constexpr size_t Length = 5;
  static constexpr double Interval = 1;

  void Follow(Vec3 position);  // call it in every frame; it takes a sample once a second
  void Pause();                // the next sample comes a whole interval from now
  void Clear();

  std::optional<Vec3> Last() const;
  std::vector<Vec3> NewestFirst() const;
  std::optional<Vec3> RevivePosition() const;  // in a dungeon, a place that is safe from water and pits

 private:
  std::array<Vec3, Length> _samples;  // a ring buffer
  size_t _taken = 0;
  std::optional<Vec3> _lastDry;  // only noted in dungeons
  double _nextAt = 0;
};
