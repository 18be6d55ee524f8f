// A stroke with which land is written: a line with heights, or a region, and what it does to the ground there.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/math/bounds.hpp"

class Fields;

// Shapes take effect in this order, and those of one kind in the order of the files.
enum class ShapeKind : uint8_t {
  Wild,   // brings the ground to its height; nobody can go there
  Floor,  // the same, and open to people: a clearing, a yard, a terrace
  Road,   // like a floor, with rounded corners
  Cut,    // only lowers the ground: a gorge, a ford, a pit
  Paint,  // only covers it
  Open,   // only opens it
  Water,  // fills what lies below its height; its cover is the address of a material
};

struct LandShape {
  ShapeKind Kind = ShapeKind::Floor;
  std::vector<Vec3> Line;    // a single point makes a disc
  std::vector<Vec2> Around;  // instead of a line: the corners of a region...
  float Height = 0;          // ...and its height
  float Width = 0;           // of the line; a region grows by half of it
  float Bank = 3;            // beside it the ground goes back to its own height over so many metres
  float Rough = 0;           // metres by which it is uneven
  float Ragged = 0;          // metres by which its edge wanders
  std::string Cover;         // the name of a GroundCover
  float Track = 0;           // how wide the cover is, if it is narrower than the line
  float Verge = 1.5f;        // metres over which the cover thins out

  struct Nearest {
    float Outside = Infinity;  // how far beyond the edge a place lies; below 0 inside
    float Height = 0;          // of the shape there
    Vec2 Point;                // of its line or outline
  };
  Nearest At(Vec2 at) const;
  bool IsOpen() const { return Kind == ShapeKind::Floor || Kind == ShapeKind::Road || Kind == ShapeKind::Open; }
  bool HasHeight() const { return Kind <= ShapeKind::Cut; }
  Rect Box() const;  // of its points
  void RoundCorners();
  void Describe(Fields& f);
};

bool IsInside(std::span<const Vec2> corners, Vec2 at);
inline Vec2 FromAbove(Vec3 point) { return {point.X, point.Z}; }
inline Rect Grown(const Rect& rect, float by) { return {rect.Min - Vec2{by, by}, rect.Max + Vec2{by, by}}; }
Rect BoxAround(std::span<const Vec2> points);
// From 0 to 1, without a kink at either end.
inline float Softened(float share) {
  share = Clamp01(share);
  return share * share * (3 - 2 * share);
}
