// The named values that a spawner passes to the object it has spawned, and the interface of components that read them.
#pragma once
#include <string>

#include "engine/core/table.hpp"
#include "engine/core/tags.hpp"

class Fields;
class SceneObject;

// The name decides which of the values is read. An override that is a flag has none: it only has to be there.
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
  void Set(const SpawnOverride& value) { (*this)[value.Name] = value; }  // replaces an earlier one
  Ref<SceneObject> SceneObjectOf(std::string_view key) const;  // null if the key is missing or has no scene object
};

// Implemented by components on the root of a spawned object. Initialize is called after OnCreated, and perhaps after
// OnFirstFrame.
class ISpawnedInitializer {
 public:
  virtual ~ISpawnedInitializer() = default;
  virtual void Initialize(const SpawnOverrides& overrides) = 0;
};
