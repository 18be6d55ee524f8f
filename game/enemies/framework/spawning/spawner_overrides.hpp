// Components that designers add to a spawner's object and list in its "typedOverrides". Each sets one or more
// overrides; game/enemies/README.md lists most of them, and who reads them.
#pragma once
#include <string_view>
#include <vector>

#include "game/enemies/framework/spawning/async_object_spawner_override.hpp"

class AnimatorController;
class ItemDropSetRandomDrop;
class Material;

// An override without a value.
class SpawnerFlag : public AsyncObjectSpawnerOverride {
 public:
  // Only the name is filled, so readers have to test for presence. The inherited Overrides wraps
  // this in a list of one.
  std::optional<SpawnOverride> Override() const override { return SpawnOverride{.Name = std::string(_key)}; }

 protected:
  explicit SpawnerFlag(std::string_view key) : _key(key) {}

 private:
  // A view, not a copy: the text must outlive the component, as the string literals below do.
  std::string_view _key;
};

struct SpawnerOverride_Boss : SpawnerFlag {
  SpawnerOverride_Boss() : SpawnerFlag("boss") {}
};
// This key is written like a type name, unlike the lower-case keys of the other flags; a reader
// has to ask for exactly this spelling.
struct SpawnerOverride_DistanceCheckerDisabler : SpawnerFlag {
  SpawnerOverride_DistanceCheckerDisabler() : SpawnerFlag("DistanceCheckerDisabler") {}
};
struct SpawnerOverride_Quest : SpawnerFlag {
  SpawnerOverride_Quest() : SpawnerFlag("quest") {}
};
struct SpawnerOverride_SkeletonAppearFromGround : SpawnerFlag {
  SpawnerOverride_SkeletonAppearFromGround() : SpawnerFlag("skeleton-appear-from-ground") {}
};
// The key is just "stay", shorter than the type's name suggests.
struct SpawnerOverride_StayInPlace : SpawnerFlag {
  SpawnerOverride_StayInPlace() : SpawnerFlag("stay") {}
};
struct SpawnerOverride_TargetPlayer : SpawnerFlag {
  SpawnerOverride_TargetPlayer() : SpawnerFlag("target-player") {}
};
struct SpawnerOverride_Tutorial : SpawnerFlag {
  SpawnerOverride_Tutorial() : SpawnerFlag("tutorial") {}
};

// Not a SpawnerFlag, because String is filled as well, so a reader can test either the presence of
// the name or the text.
struct SpawnerOverride_Immortal : AsyncObjectSpawnerOverride {
  std::optional<SpawnOverride> Override() const override { return {{.Name = "immortal", .String = "immortal"}}; }
};

// Presence alone says nothing here: with canIntercept off, the override is still passed, with Bool
// false. A reader has to look at the value.
struct SpawnerOverride_CanIntercept : AsyncObjectSpawnerOverride {
  bool CanIntercept = true;
  std::optional<SpawnOverride> Override() const override { return {{.Name = "can-intercept", .Bool = CanIntercept}}; }
  void Describe(Fields& f) override { f("canIntercept", CanIntercept); }
};

// The value is passed even if nobody has edited it, so merely adding the component sets health to
// 1.
struct SpawnerOverride_Health : AsyncObjectSpawnerOverride {
  int MaxHealth = 1;
  std::optional<SpawnOverride> Override() const override { return {{.Name = "health", .Int = MaxHealth}}; }
  void Describe(Fields& f) override { f("maxHealth", MaxHealth); }
};

// Has a name of its own, so it can stand beside "health" without either replacing the other in
// SpawnOverrides.
struct SpawnerOverride_HealthScale : AsyncObjectSpawnerOverride {
  float HealthScale = 1;
  std::optional<SpawnOverride> Override() const override { return {{.Name = "health-scale", .Float = HealthScale}}; }
  void Describe(Fields& f) override { f("healthScale", HealthScale); }
};

// The value travels in Int; a reader that took Float would get 0.
struct SpawnerOverride_Level : AsyncObjectSpawnerOverride {
  int Level = 1;
  std::optional<SpawnOverride> Override() const override { return {{.Name = "level", .Int = Level}}; }
  void Describe(Fields& f) override { f("level", Level); }
};

// A range of 0 is passed too, so only a lookup of the key tells it from a range that was never
// set. The key is "target-range", while the field in data is "targetFinderRange".
struct SpawnerOverride_TargetFinderRange : AsyncObjectSpawnerOverride {
  float Range = 0;
  std::optional<SpawnOverride> Override() const override { return {{.Name = "target-range", .Float = Range}}; }
  void Describe(Fields& f) override { f("targetFinderRange", Range); }
};

// With Target left empty, the override is still set, with a null Object. SceneObjectOf then
// returns null, just as for a missing key.
struct SpawnerOverride_Target : AsyncObjectSpawnerOverride {
  Ref<SceneObject> Target;  // or the spawner that will make it
  std::optional<SpawnOverride> Override() const override { return {{.Name = "target", .Object = Target}}; }
  void Describe(Fields& f) override { f("target", Target); }
};

// Held as an Entity, so the field isn't limited to scene objects.
struct SpawnerOverride_Preset : AsyncObjectSpawnerOverride {
  Ref<Entity> Preset;  // of equipment
  std::optional<SpawnOverride> Override() const override { return {{.Name = "preset", .Object = Preset}}; }
  void Describe(Fields& f) override { f("preset", Preset); }
};

struct SpawnerOverride_Animator : AsyncObjectSpawnerOverride {
  Ptr<AnimatorController> Controller;
  std::optional<SpawnOverride> Override() const override;
  void Describe(Fields& f) override { f("animatorController", Controller); }
};

// Overrides Overrides rather than Override, since one component yields a numbered entry for each
// set that isn't null.
struct SpawnerOverride_DropSet : AsyncObjectSpawnerOverride {
  std::vector<Ptr<ItemDropSetRandomDrop>> DropSets;
  std::vector<SpawnOverride> Overrides() const override;
  void Describe(Fields& f) override { f("dropSets", DropSets); }
};

// Implemented by scripts of quests on the spawner's object: whether the SpawnerOverride_InitialPosition there applies
// now.
class IInitialPositionPredicate {
 public:
  virtual ~IInitialPositionPredicate() = default;
  virtual bool IsActive() const = 0;
};

// Sets nothing unless a predicate is active, so adding this component without one has no effect.
struct SpawnerOverride_InitialPosition : AsyncObjectSpawnerOverride {
  Ref<SceneObject> Position;
  std::vector<SpawnOverride> Overrides() const override;
  void Describe(Fields& f) override { f("position", Position); }
};

// Both entries are passed together, even if a field is empty; their names differ, so neither
// replaces the other.
struct SpawnerOverride_OpenedGatesPosition : AsyncObjectSpawnerOverride {
  Ref<SceneObject> Position, Gates;
  std::vector<SpawnOverride> Overrides() const override {
    return {{.Name = "opened-gates-position", .Object = Position}, {.Name = "gates", .Object = Gates}};
  }
  void Describe(Fields& f) override {
    f("position", Position);
    f("gates", Gates);
  }
};

// TunicMaterial goes before the list, and DeterministicRandom matters only when the list is used.
// The repeatable pick is seeded from the Guid of the spawner found beside this component, so a new
// Guid or a changed list may give another tunic.
struct SpawnerOverride_TunicMaterial : AsyncObjectSpawnerOverride {
  Ptr<Material> TunicMaterial;  // null: one of RandomMaterial
  std::vector<Ptr<Material>> RandomMaterial;
  bool DeterministicRandom = false;  // the same one at every visit

  std::optional<SpawnOverride> Override() const override;
  void Describe(Fields& f) override {
    f("tunicMaterial", TunicMaterial);
    f("randomMaterial", RandomMaterial);
    f("deterministicRandom", DeterministicRandom);
  }
};
