// All that the map is painted from, as plain values that never change: any thread may read them.
#pragma once
#include <memory>
#include <vector>

#include "engine/core/shared.hpp"
#include "engine/core/task.hpp"
#include "engine/land/placement.hpp"

class Land;

struct MapSurvey {
  struct Face {
    Vec3 Corners[3];
    Color Paint;
  };
  struct Model {  // of a tree, a house, a piece of wall
    std::vector<Face> Faces;
    float Radius = 0, Height = 0;
  };

  std::shared_ptr<const Landform> Ground;
  std::vector<Model> Models;
  std::vector<PlacedCopy> Things;  // the northernmost first; their kinds are indices into Models

  static Task<std::shared_ptr<const MapSurvey>> Of(Ptr<Land> land);
};
