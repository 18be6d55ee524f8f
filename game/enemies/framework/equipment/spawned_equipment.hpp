// Components that dress a character by the overrides of his spawner. They run in the order in which the object has
// them.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class EquipmentPreset;
class Health;
class NpcEquipment;
class Renderer;

// Equips a random outfit from the override "preset", or from its own preset, whose curves scale health and experience
// with "level".
class RandomEquipment : public Component, public ISpawnedInitializer {
 public:
  bool HasPreset() const { return bool(_preset); }
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void Dress() const;

  Ref<NpcEquipment> _equipment;  // null: the one on its own object, if any
  Ref<Health> _health;
  Ptr<EquipmentPreset> _preset;
};

// Equips the pieces that these overrides give: "right arm", "left arm", "helmet", "body", "boots", "gloves".
class SetSpawnedEquipment : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  Ref<NpcEquipment> _equipment;
};

// Gives the tunic the material of the override "tunic".
class SetSpawnedTunic : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  Ref<Renderer> _tunicRenderer;
};
