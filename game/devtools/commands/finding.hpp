// How commands find what a developer means by a name or a point.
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
// An object is called so if its name holds the text, in any letter case. "Camp/Chest" is a chest below a camp.
bool IsCalled(const SceneObject& object, std::string_view name);
float DistanceFromHero(const Transform& what);  // from the world's origin while there is no hero

// The active ones, the nearest first.
template <class T> std::vector<Ref<T>> All(std::string_view name) {
  const DriversWork work;
  auto found = Scenes::FindAll<T>();
  std::erase_if(found, [&](auto one) { return !IsCalled(one->Object(), name); });
  std::ranges::sort(found, {}, [](auto one) { return std::pair(DistanceFromHero(one->Tf()), one->Id()); });
  return found;
}

// These throw if there is none.
Transform& Nearest(std::string_view name);
AI& NearestEnemy(std::string_view name);  // a dead one only if none lives
Health& Prey(std::string_view name);      // an enemy's, or else that of a part of one: "Golem/LeftLeg"
ItemData& Item(const std::string& name);  // by its whole name
// Often lies on a part of the thing that has the name.
Ref<IInteractable> Usable(std::string_view name);

Vec3 GroundNear(Vec3 position);  // a little above or below it, else the nearest that can be walked

struct Point {  // "(x, y, z)", or "(x, z)" for one on the ground
  Vec3 Position;
  bool IsOnGround = false;

  static std::optional<Point> Parse(std::string_view text);  // none for a name; throws for a point that is misspelt
  Vec3 Resolved(std::optional<float> heightWithoutGround = {}) const;  // else throws where none is loaded
};
}  // namespace Finding
