// Gives a character one of several hairstyles and beards, and takes the hair away under a helmet.
#pragma once
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/items/equipment/i_equipment.hpp"

// Those who come from one spawn point always look the same.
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
  std::optional<RandomStream> _random;  // none: the shared chance
  bool _isDressed = false;
};
