// The paths that the hero knows: all roads, and wherever he has walked. They are for long distances, for which the
// navigation mesh has no path, since far ground isn't loaded.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class KnownWays {
 public:
  void Note(Vec3 here);  // to be called at every step that he takes

  // Returns a place some metres ahead on a known path to the goal, or the goal itself if it is near or no known path
  // helps.
  Vec3 Towards(Vec3 from, Vec3 goal);
  void Mistrust(Vec3 here);  // call it if he is stuck here, as at a broken bridge or a closed gate

 private:
  static constexpr float Metres = 6;  // from one place to the next
  static constexpr size_t None = size_t(-1);
  struct Link {
    size_t To;
    float Length;
  };
  struct Place {
    Vec3 Point;
    std::vector<Link> Links;
  };

  void ReadTheMap();
  size_t AddPlace(Vec3 point);
  size_t Nearest(Vec3 point) const;
  Link* FindLink(size_t from, size_t to);
  void Connect(size_t one, size_t other, float length);
  void PlanTo(size_t end);

  std::vector<Place> _places;
  size_t _last = None, _end = None;
  std::vector<size_t> _next;  // for each place, the next one on the path to _end; empty if nothing is planned
};
