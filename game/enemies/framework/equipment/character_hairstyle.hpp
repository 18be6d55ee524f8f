// Gives a character one of several hairstyles and beards, and takes the hair away under helmets that hide it.
#pragma once
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/items/equipment/i_equipment.hpp"

// The spawner's GUID decides which ones are picked, so that a character looks the same at the next visit.
class CharacterHairstyle : public Component, public ISpawnedInitializer {
 public:
  void Initialize(const SpawnOverrides& overrides) override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void Dress();
  void HeadArmourChanged();
  Ref<SceneObject> SpawnOneOf(const std::vector<Ptr<Template>>& styles);

  Ref<Transform> _holder;
  std::vector<Ptr<Template>> _hairStylePrefabs, _faceHairStylePrefabs;

  Ref<IEquipment> _equipment;
  Ref<SceneObject> _hairStyle;
  std::optional<RandomStream> _random;  // nullopt: Random is used
  bool _isDressed = false;
};
