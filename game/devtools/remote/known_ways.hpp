// The ways that the hero knows: the roads, which his map shows, and wherever he has walked. They lead him over many
// squares, where no mesh can plan since far ground isn't loaded.
#pragma once
#include <vector>

#include "engine/math/vector.hpp"

class KnownWays {
 public:
  void Note(Vec3 here);  // at every step that he takes

  // A place on the known way that is near, or the goal itself if that is near or no known way leads closer to it.
  Vec3 Towards(Vec3 from, Vec3 goal);
  void Mistrust(Vec3 here);  // he can't go on here: a bridge is broken, or a gate is shut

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
  std::vector<size_t> _next;  // from each place on the way to that end; none before a plan is made
};
