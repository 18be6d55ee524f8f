// Where the player stands again after leaving a dungeon.
#pragma once
#include <optional>
#include <string>

struct DungeonReturnPoint {
  std::string DungeonGuid;
  float X = 0, Y = 0, Z = 0;
  float YawDegrees = 0;

  // Compares the coordinates exactly, without a tolerance.
  bool operator==(const DungeonReturnPoint&) const = default;
};

// An empty optional from TryGet means no return point, as distinct from a point at the origin.
class IDungeonReturnStore {
 public:
  virtual ~IDungeonReturnStore() = default;
  virtual std::optional<DungeonReturnPoint> TryGet() const = 0;
  virtual void Set(const DungeonReturnPoint& point) = 0;
  virtual void Clear() = 0;
};
