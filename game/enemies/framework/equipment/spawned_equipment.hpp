// Components that dress a character by the overrides of his spawner. They work in the order in which they stand.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class EquipmentPreset;
class Health;
class NpcEquipment;
class Renderer;

// An outfit out of "preset", or of his own one; health and experience by its curves at "level".
class RandomEquipment : public Component, public ISpawnedInitializer {
 public:
  bool HasPreset() const { return bool(_preset); }
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void Dress() const;

  Ref<NpcEquipment> _equipment;  // left out: the one beside it, if there is one
  Ref<Health> _health;
  Ptr<EquipmentPreset> _preset;
};

// Pieces by name: "right arm", "left arm", "helmet", "body", "boots", "gloves".
class SetSpawnedEquipment : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  Ref<NpcEquipment> _equipment;
};

// The material of "tunic".
class SetSpawnedTunic : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  Ref<Renderer> _tunicRenderer;
};
