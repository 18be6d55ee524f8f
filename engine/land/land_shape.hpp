// One shape of the land: a line with heights, or a region, and how it changes the ground there.
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/math/bounds.hpp"

class Fields;

// Shapes are applied in the order of these kinds. Of the same kind, those of the Land come first, and then those of its
// squares in their order.
enum class ShapeKind : uint8_t {
  Wild,   // brings the ground to its height; people can't go there unless another shape lets them
  Floor,  // like Wild, but lets people go there: a clearing, a yard, a terrace
  Road,   // like a floor, with rounded corners
  Cut,    // lowers the ground, but never raises it: a gorge, a ford, a pit
  Paint,  // only changes the cover of the ground
  Open,   // only lets people go there
  Water,  // fills what lies below Height (its line's heights don't count); its cover is the address of a material
};

struct LandShape {
  ShapeKind Kind = ShapeKind::Floor;
  std::vector<Vec3> Line;    // a single point makes a disc
  std::vector<Vec2> Around;  // instead of a line: the corners of a region...
  float Height = 0;          // ...and its height
  float Width = 0;           // of the line; a region grows by half of it
  float Bank = 3;            // metres beside the shape over which the ground returns to its own height
  float Rough = 0;           // metres by which it is uneven
  float Ragged = 0;          // metres by which its edge wanders
  std::string Cover;         // the name of a GroundCover, except for Water
  float Track = 0;           // how wide the cover is, if it is narrower than the line
  float Verge = 1.5f;        // metres on each side of its edge over which the cover thins out

  struct Nearest {
    float Outside = Infinity;  // metres from the edge to the given place; below 0 inside
    float Height = 0;          // of the shape there
    Vec2 Point;                // the nearest one on the line or outline
  };
  Nearest At(Vec2 at) const;
  bool IsOpen() const { return Kind == ShapeKind::Floor || Kind == ShapeKind::Road || Kind == ShapeKind::Open; }
  bool HasHeight() const { return Kind <= ShapeKind::Cut; }
  Rect Box() const;  // around its points, without its width
  void RoundCorners();
  void Describe(Fields& f);
};

bool IsInside(std::span<const Vec2> corners, Vec2 at);
inline Vec2 FromAbove(Vec3 point) { return {point.X, point.Z}; }
inline Rect Grown(const Rect& rect, float by) { return {rect.Min - Vec2{by, by}, rect.Max + Vec2{by, by}}; }
Rect BoxAround(std::span<const Vec2> points);
// Smoothstep: from 0 to 1, without a kink at either end.
inline float Softened(float share) {
  share = Clamp01(share);
  return share * share * (3 - 2 * share);
}
