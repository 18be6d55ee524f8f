// One of the boxes that make up a placed block. It knows whether the hero is inside.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class DungeonBlock;

class DungeonBlockCollider : public Component {
 public:
  Event<Collider&> TriggerEnter, TriggerExit;  // for the hero and his allies; he exits even if he is teleported

  static const std::vector<Ref<DungeonBlockCollider>>& Instances();  // of all blocks, in the order of their creation
  static Bounds RoomOf(const DungeonBlock& block);  // around all boxes except silent ones; empty if there are none

  bool HasPlayerInside() const;
  Bounds WorldBounds() const { return Find<Collider>()->WorldBounds(); }

  void OnCreated() override;
  void OnDestroyed() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  void OnPlayerWarped();

  std::vector<Ref<Collider>> _playerColliders;  // in the order of their entry
  Subscription _warps;
};
