// Eleni's broken cart. The hero brings back its wheels, loads the harvest, and fends off the enemies who have waited
// for that.
#pragma once
#include <vector>

#include "game/quests/fields/delivery_place.hpp"

class AsyncObjectSpawner;
class GenericPlayerTrigger;
struct SubQuestProgress;

class StrawFieldQuestCart : public DeliveryPlace {
 public:
  bool CanInteract() const override;
  bool Takes(const CarryOverheadIntractable& carried) const override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  Task<> MountWheel(Ref<Player> hero);
  Task<> LoadSheaf(Ref<Player> hero);
  void FinishLoading();
  void UpdateStates() const;

  void PlayerNearCart(bool isOn);
  Task<> TryBeginSpawn();  // the fight: at most once while the scene is loaded
  std::vector<Ref<AsyncObjectSpawner>> NextWave(std::vector<Ref<AsyncObjectSpawner>>& waiting) const;
  Task<> Fight(std::vector<Ref<AsyncObjectSpawner>> wave);

  std::vector<Ref<SceneObject>> _cartStates;   // how it looks with no wheel, with one, …
  std::vector<Ref<SceneObject>> _strawStates;  // the sheaves on it
  Guid _northGatesState;
  Ref<GenericPlayerTrigger> _nearCart;
  std::vector<Ref<AsyncObjectSpawner>> _allies, _enemies;
  int _enemiesInWave = 5, _spawnWaves = 3;
  bool _spawnerEnabled = false;
};
