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

  void Follow(Vec3 position);  // in every frame: it takes a sample now and then
  void Pause();                // the next one comes a whole interval from now
  void Clear();

  std::optional<Vec3> Last() const;
  std::vector<Vec3> NewestFirst() const;
  std::optional<Vec3> RevivePosition() const;  // in a dungeon one that is safe from water and pits

 private:
  std::array<Vec3, Length> _samples;  // a ring
  size_t _taken = 0;
  std::optional<Vec3> _lastDry;  // only noted in dungeons
  double _nextAt = 0;
};
