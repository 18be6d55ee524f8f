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
  Capsule,  // of the whole height
  Lathe,    // the profile, turned about y
  Plane,    // size: width, -, depth; seen from above
  Ground,   // the land of the mesh over this size, in so many cells as it has sides
  Sea,      // its water; the alpha of its colours is how deep it is
};

struct MeshPart {
  MeshForm Form = MeshForm::Box;
  Vec3 Size = Vec3::One, At;  // the place of its middle
  Quat Turn;
  std::string Paint = "white";  // of the palette, or like "#d8c8a0"
  Vec2 Top{1, 1};               // how wide and deep its upper end is, against the lower one
  float Bevel = 0.04f;          // of a box's edges, in metres
  int Sides = 10;               // of what is round
  float Spread = 0;             // of a ground: how much larger its cells grow away from the middle, 0 to 1
  int Bone = 0;                 // that it follows
  int SubMesh = 0;
  float Shade = 0.35f;        // how much darker its lower end is
  std::vector<Vec2> Profile;  // distance from the axis and height, from below
  float Rim = 0;              // how far black reaches beyond it: a mark on the ground shows on sand and marble too

  void Describe(Fields& f);
  MeshPart RimOfMark() const;  // flatter, so that it lies below; of a ring or of a box
};
