/*
 * Requires only the name of an override in data, since it may be a mere flag, and looks up a
 * stored Object as a scene object.
 */
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

#include "engine/data/fields.hpp"
#include "engine/scene/scene_object.hpp"

void SpawnOverride::Describe(Fields& f) {
  f("name", Name, Fill::Required);
  f("string", String);
  f("float", Float);
  f("int", Int);
  f("bool", Bool);
  f("object", Object);
}

Ref<SceneObject> SpawnOverrides::SceneObjectOf(std::string_view key) const {
  const SpawnOverride* found = Find(key);
  return found ? found->Object.As<SceneObject>() : nullptr;
}
