// Tubes and sheets of flat faces. Each point follows one bone and the faces between them stretch, so a limb is one
// piece that has no gap at its joints.
#pragma once
#include <optional>
#include <span>

#include "engine/render/mesh_builder.hpp"

struct FacetPoint {
  Vec3 At;
  int Bone = 0;
  Color32 Paint;  // of the faces from here to the next ring or row
  Vec2 Size;      // of a ring
};

class Facets {
 public:
  Facets(MeshBuilder& builder, std::span<const FacetPoint> points, float shade);

  std::optional<Color32> Over, Under;  // for faces that look up and down

  // The rings' width lies along `right`, or along `forward` in a tube that goes sideways.
  void Tube(int sides, Vec3 right, Vec3 forward, std::optional<Vec3> axis);
  void Sheet(int across);

 private:
  void Face(std::span<const FacetPoint> corners, Vec3 outwards, Color32 paint);
  void BothSides(std::span<const FacetPoint> corners);
  Vec3 WayAt(size_t ring) const;

  MeshBuilder& _builder;
  std::span<const FacetPoint> _points;
  float _shade;
  float _low = Infinity, _high = -Infinity;
};
