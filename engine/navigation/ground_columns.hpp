// Writes solids into the columns of a grid: from which height to which each column is filled.
#pragma once
#include <vector>

#include "engine/navigation/nav_part.hpp"

struct rcHeightfield;

class GroundColumns {
 public:
  GroundColumns(rcHeightfield& field, float steepestSlope, unsigned char walkable);
  void Add(const NavPart::GroundPiece& piece);

 private:
  struct Column {
    float Low, High;
    bool IsWalkable;
  };
  template <class F> void EachColumn(Vec3 a, Vec3 b, Vec3 c, F visit) const;
  void AddSurface(const NavPart::GroundPiece& piece);
  void AddConvex(const NavPart::GroundPiece& piece);
  void Fill(int x, int z, const Column& column);

  rcHeightfield& _field;
  Vec3 _origin;
  float _flattest;  // ground can be walked on if the Y of its normal is above this
  unsigned char _walkable;
  std::vector<Column> _columns;  // of a convex solid
};
