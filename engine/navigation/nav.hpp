// Where one can walk, and how to get there.
//
// A scene brings its ground with a NavSurface. Agents (nav_agent.hpp) keep a path of their own.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"
#include "engine/navigation/nav_areas.hpp"

class Scene;

enum class PathStatus : uint8_t {
  None,     // one of the ends lies beside the mesh
  Partial,  // it ends as near as one gets
  Complete,
};

struct NavPath {  // to be used again: then it needs no new memory
  PathStatus Status = PathStatus::None;
  std::vector<Vec3> Corners;  // with both ends
  float Length() const;
};

namespace Nav {
// The nearest point of the mesh, if it lies within so many metres, up and down included.
std::optional<Vec3> Nearest(Vec3 point, float maxDistance, AreaMask areas = NavAreas::All);

// Where the straight way along the ground ends before it has reached the other point; none if it gets there.
std::optional<Vec3> BlockedAt(Vec3 from, Vec3 to, AreaMask areas = NavAreas::All);

PathStatus FindPath(Vec3 from, Vec3 to, AreaMask areas, NavPath& path);

// Builds the mesh of a scene that sleeps, on workers, so that waking it costs nothing. For scenes whose roots
// are set up by hand (TreeCopy::BeginSetUp): all of them must stand where they will be. Loading does it by itself for
// the others.
Task<> Prepare(Scene& scene);
}  // namespace Nav
