// The ways that the hero has walked. They lead him over many squares, where no mesh can plan since far ground isn't
// loaded.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class KnownWays {
 public:
  void Note(Vec3 here);  // at every step that he takes

  // A place on the known way that is near, or the goal itself if that is near or no known way leads closer to it.
  Vec3 Towards(Vec3 from, Vec3 goal) const;

 private:
  static constexpr float Metres = 6;  // from one place to the next
  static constexpr size_t None = size_t(-1);
  struct Place {
    Vec3 Point;
    std::vector<size_t> Neighbours;
  };

  size_t Nearest(Vec3 point) const;
  void Connect(size_t one, size_t other);

  std::vector<Place> _places;
  size_t _last = None;
};
