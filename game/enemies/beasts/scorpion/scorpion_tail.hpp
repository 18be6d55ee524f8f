// The scorpion's tail. It has hit points of its own; cut off, it lies there to be picked up.
#pragma once
#include <vector>

#include "game/combat/health/health.hpp"
#include "game/save/schema/world/object_states.hpp"

class ItemData;

class ScorpionTail : public Entity {
 public:
  struct DropProbability {
    float Weight = 1;
    Ptr<ItemData> Reward;  // null: nothing drops
    void Describe(Fields& f);
  };
  using Entity::Entity;

  void Describe(Fields& f);
  void SetUp(Health& body);
  // Cuts the tail if it was cut on an earlier visit. From now on a cut is kept where the scorpion's spawner keeps its
  // kill.
  void RestoreSavedCut();

  bool IsWhole() const { return !_isCut && (!_health || _health->IsAlive()); }
  void Cut();

 private:
  Task<> Sever();

  Ref<Health> _health;  // optional
  Ref<Transform> _dropPosition;
  std::vector<DropProbability> _oneOfDrop;
  std::vector<Ref<SceneObject>> _disableOnCut;
  std::vector<Ref<Transform>> _shrinkOnCut;

  Ref<Health> _body;
  Ref<ObjectState<>> _savedCut;
  bool _isCut = false;
};
