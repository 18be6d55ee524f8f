// Gives a character the look of a summon when he is spawned as one, and lets him dissolve when he dies.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class Health;
class IEquipmentSlot;
class Material;
class NpcEquipment;
class Renderer;
class Template;

// Without the override "summoned" it does nothing.
class SummonedSetup : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;
  void Describe(Fields& f) override;

 private:
  void Repaint(IEquipmentSlot& slot) const;
  void DissolveDropped(SceneObject& dropped) const;
  void DissolveBody() const;
  void Dissolve(Renderer& renderer, const Material& material, float emissionRate) const;

  Ref<Health> _health;
  Ref<NpcEquipment> _equipment;
  std::vector<Ref<Renderer>> _renderers;
  Ptr<Material> _material, _dissolveBodyMaterial, _equipmentMaterial, _dissolveEquipmentMaterial;
  Ptr<Template> _dissolveParticles;
  bool _dissolveOnDeath = true;
  std::vector<Ref<SceneObject>> _toActivate;
};
