#pragma once
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class InteractablePickUp;
class ItemData;
class ItemDataAsInventoryItem;
class RandomStream;
class Scene;

// Returns an item as it would drop: equipment has random durability and modifiers.
Ptr<ItemDataAsInventoryItem> RollDrop(ItemData& item, RandomStream* rnd = nullptr);

// Silent is for a piece that lay there before its place was loaded again.
enum class Fall { Heard, Silent };
Task<Ref<InteractablePickUp>> DropRolled(Ptr<ItemDataAsInventoryItem> thing, Vec3 from, Ref<Scene> scene, Fall fall);
