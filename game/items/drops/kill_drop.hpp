// The items that a character leaves when it dies. Its AI drops gold and seals.
#pragma once
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/scene/component.hpp"
#include "game/core/ranged_float.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"

class Health;
class ItemData;
class ItemDropSet;
class ItemDropSetRandomDrop;
class Scene;
struct WaitingPiece;

class KillDrop : public Component, public ISpawnedInitializer {
 public:
  struct DropProbability {  // one of these is picked
    float Weight = 0;
    Ptr<ItemData> Reward;  // null: nothing drops
    RangedFloat Count = 1;
    void Describe(Fields& f) {
      f("weight", Weight);
      f("reward", Reward);
      f("count", Count);
    }
  };
  struct DropProbabilityEach {  // each of these is rolled
    float Probability = 0;
    Ptr<ItemData> Reward;
    RangedFloat Count = 1;
    void Describe(Fields& f) {
      f("probability", Probability);
      f("reward", Reward);
      f("count", Count);
    }
  };

  void DropLoot();  // around the character, unless it was summoned
  Task<> DropLootAt(Vec3 basePosition, float randomizeRadius, Ref<Scene> scene);

  void Initialize(const SpawnOverrides& overrides) override;
  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Ring {  // on which the items appear
    Vec3 Centre;
    float Radius;
    Ref<Scene> InScene;
    Vec3 AnySpot() const;
  };
  std::vector<Ptr<WaitingPiece>> GrantLasting(Vec3 place);  // what drops only once
  std::vector<Ptr<ItemData>> TakeFromSets();
  Task<> Drop(Ptr<ItemData> item, int count, Ring ring);
  Task<> Drop(Ptr<WaitingPiece> piece, Ring ring);

  Ref<Health> _health;
  std::vector<Ptr<ItemData>> _guaranteed;
  std::vector<DropProbability> _oneOf;
  std::vector<DropProbabilityEach> _eachOf;
  Guid _guid;  // names its places in `_dropSet`
  Ptr<ItemDropSet> _dropSet;
  int _dropSetCount = 1;
  bool _dropsBeyondBody = false;  // for bodies that still stand when the items fall, such as statues
  bool _isSummoned = false;
  std::vector<Ptr<ItemDropSetRandomDrop>> _randomDropSets;
};
