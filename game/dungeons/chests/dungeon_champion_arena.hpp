// A chest that champions guard, more of them on deeper floors. It can be opened once they are all defeated.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class LootChest;

class DungeonChampionArena : public Component, public IDungeonBlockInitializable, public IGatesInteractionValidator {
 public:
  struct Champion {
    Ref<AsyncObjectSpawner> Spawner;
    int FromFloor = 1;  // the first floor with this champion; an endless run has them all
    void Describe(Fields& f);
  };

  static bool Defeated(Ref<AsyncObjectSpawner> champion);  // false while the champion has yet to appear

  GatesValidationState State() const override;
  using Component::Validate;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  void OnChampionSpawned(SceneObject& champion);

  Ref<LootChest> _chest;
  std::vector<Champion> _champions;
  std::vector<Ref<AsyncObjectSpawner>> _active;  // the spawners that are used on this floor
};
