#pragma once
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"

class InteractablePickUp;
class ItemData;
class ItemDataAsInventoryItem;
class RandomStream;
class Scene;

// One as it would fall, with its wear and its modifiers.
Ptr<ItemDataAsInventoryItem> RollDrop(ItemData& item, RandomStream* rnd = nullptr);

// What has lain there before is back with its room, and makes no sound.
enum class Fall { Heard, Silent };
Task<Ref<InteractablePickUp>> DropRolled(Ptr<ItemDataAsInventoryItem> thing, Vec3 from, Ref<Scene> scene, Fall fall);
