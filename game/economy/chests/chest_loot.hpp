// What lies in a chest, and how it comes out piece by piece.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/data/fields.hpp"
#include "game/core/ranged_float.hpp"

class Checker;
struct ChestContents;
class DonateChestData;
class InteractablePickUp;
class ItemData;
class ItemDataAsInventoryItem;
class ItemDropSet;
class Scene;
class Transform;

// "OnlyOnce" means once for all heroes of the player together. Chests of dungeons ignore it.
struct ChestLoot {
  struct DropProbability {  // one of these is picked
    float Weight = 0;
    Ptr<::ItemData> ItemData;  // null: nothing drops
    RangedFloat Count = 1;
    void Describe(Fields& f);
  };
  struct DropProbabilityEach {  // each of these is rolled
    float Probability = 0;
    Ptr<::ItemData> ItemData;
    RangedFloat Count = 1;
    void Describe(Fields& f);
  };

  Ptr<DonateChestData> ChestSettings;  // money and random items
  bool DropItemsOnlyOnce = true, DropOneOfOnlyOnce = false, DropEachOfOnlyOnce = false;
  std::vector<Ptr<ItemData>> Items;
  std::vector<DropProbability> OneOf;
  std::vector<DropProbabilityEach> EachOf;
  Ptr<ItemDropSet> DropSet;
  int DropSetCount = 1;

  // Call it when the chest opens: from now on the hero owns what DropSet gives and, unless another hero has had them,
  // the Items that drop only once.
  void GrantOnceItems(const Guid& chest) const;

  void Describe(Fields& f);
  void Validate(Checker& check) const;
};

// One emptying of a chest. It has copies of all that it needs, since it goes on when the chest is destroyed.
struct ChestDrop {
  ChestLoot Loot;
  std::vector<Ptr<ItemDataAsInventoryItem>> AdditionalItems;
  Guid ChestGuid;
  std::string ChestName;
  Ref<ChestContents> Contents;  // of a dungeon's chest
  bool OnlyUnclaimed = false;   // the chest was opened before: drops what was left behind

  Ref<Scene> InScene;
  Vec3 ItemOrigin, ExtraOrigin;  // ExtraOrigin: of AdditionalItems and what ChestSettings give
  Ref<Transform> ThrowTarget;
  float ThrowSpread = 0;
  Callback<void(InteractablePickUp&)> Released;

  static Task<> Run(ChestDrop drop);  // ends quietly when the scene is unloaded
};

// Loot that is thrown to a spot flies 0.7 s, and each next piece lands further round a spiral.
class LootSpiral {
 public:
  explicit LootSpiral(float spread);
  Vec3 NextVelocity(Vec3 from, Vec3 target);

 private:
  float _spread, _throwAngle;
  int _thrown = 0;
};
