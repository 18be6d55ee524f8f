// A parent object for chests. Their loot is thrown to the target of this slot.
#pragma once
#include "engine/scene/scene_object.hpp"

class LootChest;

class DungeonLootThrowSlot : public Component {
 public:
  static Ref<DungeonLootThrowSlot> SlotOf(const LootChest& chest);  // the nearest one above the chest, or null
  // Without a slot, or with one that has no target, the chest's own target is used.
  static Ref<Transform> TargetFor(const LootChest& chest);
  static float SpreadFor(const LootChest& chest);

  Ref<Transform> Target() const { return _target; }
  float Spread() const { return _spread > 0 ? _spread : DefaultSpread; }
  void Describe(Fields& f) override;

 private:
  static constexpr float DefaultSpread = 0.65f;
  Ref<Transform> _target;
  float _spread = 0;  // metres; 0: the default
};
