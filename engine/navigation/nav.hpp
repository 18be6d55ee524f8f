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
  None,     // the start or the end isn't on the mesh
  Partial,  // it ends as near to the target as can be reached
  Complete,
};

struct NavPath {  // reuse one to avoid allocations
  PathStatus Status = PathStatus::None;
  std::vector<Vec3> Corners;  // with both ends
  float Length() const;
};

namespace Nav {
// The nearest point of the mesh within this many metres in any direction, or nullopt.
std::optional<Vec3> Nearest(Vec3 point, float maxDistance, AreaMask areas = NavAreas::All);

// Where the straight path along the ground is blocked; nullopt if it reaches the other point, whose height is ignored.
std::optional<Vec3> BlockedAt(Vec3 from, Vec3 to, AreaMask areas = NavAreas::All);

PathStatus FindPath(Vec3 from, Vec3 to, AreaMask areas, NavPath& path);

// Builds the mesh of a sleeping scene on worker threads, so that it is ready when the scene wakes. Only needed for
// scenes whose roots are set up by hand (TreeCopy::BeginSetUp), once all roots stand in their final places. Loading
// does it for all other scenes.
Task<> Prepare(Scene& scene);
}  // namespace Nav
