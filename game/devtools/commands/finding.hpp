// Finds the objects and places that commands refer to by a name or a point.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/scene/scene.hpp"
#include "game/devtools/remote/slow_frames.hpp"

class AI;
class Health;
class IInteractable;
class ItemData;

namespace Finding {
// Whether the object's name contains the text, in any letter case. "Camp/Chest" means a chest below a camp.
bool IsCalled(const SceneObject& object, std::string_view name);
float DistanceFromHero(const Transform& what);  // from the world's origin while there is no hero

// All components of type T on active objects with this name (see IsCalled), the nearest first.
template <class T> std::vector<Ref<T>> All(std::string_view name) {
  const DriversWork work;
  auto found = Scenes::FindAll<T>();
  std::erase_if(found, [&](auto one) { return !IsCalled(one->Object(), name); });
  std::ranges::sort(found, {}, [](auto one) { return std::pair(DistanceFromHero(one->Tf()), one->Id()); });
  return found;
}

// These throw if nothing is found.
Transform& Nearest(std::string_view name);
AI& NearestEnemy(std::string_view name);  // a dead one only if no living one is found
Health& Prey(std::string_view name);      // the health of an enemy, or of another thing, such as "Golem/LeftUpperLeg"
ItemData& Item(const std::string& name);  // by its full name
// Also searches below the objects with this name.
Ref<IInteractable> Usable(std::string_view name);

// Returns the ground within 2 m above or below, otherwise the nearest walkable place within 30 m, otherwise `position`.
Vec3 GroundNear(Vec3 position);

struct Point {  // "(x, y, z)", or "(x, z)" for one on the ground
  Vec3 Position;
  bool IsOnGround = false;

  static std::optional<Point> Parse(std::string_view text);  // nullopt for a name; throws if a point is misspelt
  // Returns the position; for "(x, z)" its height is that of the ground. Where no ground is loaded, uses the given
  // height, or throws if none is given.
  Vec3 Resolved(std::optional<float> heightWithoutGround = {}) const;
};
}  // namespace Finding
