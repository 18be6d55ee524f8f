// A chest on top of a pillar, out of reach. It cracks open, and sees to it that its loot lands where the hero can go.
#pragma once
#include "game/economy/chests/chest_loot.hpp"
#include "game/economy/chests/pillar_ground.hpp"

class AudioEffect;
class LootChest;

// A puzzle opens it: see pillar_chest_puzzles.hpp and pillar_chest_quests.hpp.
class PillarLootChest : public Component {
 public:
  LootChest& Chest() const { return *_chest; }
  Task<> Open();  // does nothing if the chest is open or cracking already

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void ShowOnly(Ref<SceneObject> look);
  void OnItemDropped(InteractablePickUp& pickUp);
  Task<> WatchUntilReachable(Ref<InteractablePickUp> pickUp, Ref<RigidBody> body);

  Ref<LootChest> _chest;
  Ref<SceneObject> _closedObject, _cracks, _opened;
  Ptr<AudioEffect> _crackSfx, _openSfx;

  bool _isCracking = false;
  // Set with the first piece of loot.
  std::optional<PillarGround> _ground;
  std::optional<Vec3> _landing;
  std::optional<LootSpiral> _spiral;
};
