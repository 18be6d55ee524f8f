// How a mesh is described in text: as simple bodies, each with its place and colour.
#pragma once
#include <string>
#include <vector>

#include "engine/math/quaternion.hpp"

class Fields;

enum class MeshForm : uint8_t {
  Box,       // size: width, height, depth
  Cylinder,  // size: width, height, depth; a top of another width makes a cone
  Sphere,
  Capsule,  // size: width, height with both round ends
  Lathe,    // the profile, turned about y
  Plane,    // size: width, -, depth; seen from above
  Ground,   // Mesh::Land over an area of this size, with `Sides` cells along each edge
  Sea,      // the water around Mesh::Land; the alpha of its colours is the depth
};

struct MeshPart {
  MeshForm Form = MeshForm::Box;
  Vec3 Size = Vec3::One, At;  // At: the place of its middle, or of the origin of its profile
  Quat Turn;
  std::string Paint = "white";  // a palette colour, or like "#d8c8a0"
  Vec2 Top{1, 1};               // a box's upper width and depth as shares of the lower ones; cylinders use X for both
  float Bevel = 0.04f;          // of a box's edges or a cylinder's upper edge, in metres
  int Sides = 10;               // of round bodies; for Ground and Sea: the cells along each edge
  float Spread = 0;             // for Ground and Sea: how much larger the cells grow away from the middle, 0 to 1
  int Bone = 0;                 // that it follows
  int SubMesh = 0;
  float Shade = 0.35f;        // the share of the ambient light that its lower end lacks
  std::vector<Vec2> Profile;  // of a Lathe: distance from the axis and height, the lowest first
  float Rim = 0;              // the width of a black rim, so that a mark on the ground shows on sand and marble too

  void Describe(Fields& f);
  MeshPart RimOfMark() const;  // the black rim: a larger, flatter part; for Lathe and Box only
};
