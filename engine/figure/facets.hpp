// Tubes and sheets of flat faces. Each point follows one bone and the faces between them stretch, so a limb is one
// piece that has no gap at its joints.
#pragma once
#include <optional>
#include <span>

#include "engine/render/mesh_builder.hpp"

struct FacetPoint {
  Vec3 At;
  int Bone = 0;
  Color32 Paint;  // of the faces between this ring or row and the next
  Vec2 Size;      // width and depth of a ring
};

class Facets {
 public:
  Facets(MeshBuilder& builder, std::span<const FacetPoint> points, float shade);

  std::optional<Color32> Over, Under;  // for faces that look up and down

  // All rings are perpendicular to the axis; without one, each is perpendicular to the path of the tube. The rings'
  // width lies along `right`, or along `forward` in a tube that goes sideways.
  void Tube(int sides, Vec3 right, Vec3 forward, std::optional<Vec3> axis);
  void Sheet(int across);  // points in a row; below 2 the points form a fan around the first one

 private:
  void Face(std::span<const FacetPoint> corners, Vec3 outwards, Color32 paint);
  void BothSides(std::span<const FacetPoint> corners);
  Vec3 WayAt(size_t ring) const;

  MeshBuilder& _builder;
  std::span<const FacetPoint> _points;
  float _shade;
  float _low = Infinity, _high = -Infinity;
};
