// The named values that a spawner hands to what it has made, and the interface of those who read them.
#pragma once
#include <string>

#include "engine/core/table.hpp"
#include "engine/core/tags.hpp"

class Fields;
class SceneObject;

// The key settles which one field counts. Of a flag none does: it only has to be there.
struct SpawnOverride {
  std::string Name;
  std::string String;
  float Float = 0;
  int Int = 0;
  bool Bool = false;
  Ref<Entity> Object;  // a scene object or an asset
  Any PlainObject;     // anything; only code can set it

  void Describe(Fields& f);
};

// `overrides.Has("no-drop")`, `if (auto* level = overrides.Find("level")) Use(level->Int);`
struct SpawnOverrides : Table<std::string, SpawnOverride> {
  void Set(const SpawnOverride& value) { (*this)[value.Name] = value; }  // takes the place of an earlier one
  Ref<SceneObject> SceneObjectOf(std::string_view key) const;  // none if the key is missing, or has another object
};

// For components on the root of a spawned object. They have been created, and may have had their first frames.
class ISpawnedInitializer {
 public:
  virtual ~ISpawnedInitializer() = default;
  virtual void Initialize(const SpawnOverrides& overrides) = 0;
};
