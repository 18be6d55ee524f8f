// What tiles of the navigation mesh are built from: copies that never change, so that workers can read them.
#pragma once
#include <memory>
#include <vector>

#include "engine/navigation/nav_grid.hpp"
#include "engine/physics/collision_mesh.hpp"
#include "engine/physics/solid.hpp"

// An upright prism over four corners, or a cylinder around the first if there is a radius.
struct NavVolume {
  Vec3 Corners[4];
  float Low = 0, High = 0, Radius = 0;
  Bounds Box() const;
};

struct NavPart {
  struct GroundPiece {
    Solid Shape;
    Bounds Box;
    std::shared_ptr<const CollisionMesh> Mesh;  // keeps the shape's mesh alive
  };
  struct Link {
    Vec3 Start, End;
    Vec3 Side;  // across the link, from its middle to its right edge
    bool IsTwoWay = true;
  };

  enum class Kind : uint8_t { Ground, Obstacle, Area, Link };
  Kind Is;
  uint64_t Number;                       // id of the component that it was made from
  std::vector<NavGrid::Square> Squares;  // the tiles that change with it
  std::vector<GroundPiece> Ground;
  NavVolume Volume;  // of obstacles and areas
  int Area = 0;      // of areas and links
  Link Way;

  // Adds the tiles that the box may change. Throws if it isn't finite, or covers more than the mesh ever can.
  void Cover(const Bounds& box);
};
using NavParts = std::vector<std::shared_ptr<const NavPart>>;
