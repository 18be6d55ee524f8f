// Puzzles that open a pillar chest. Each also checks at the start, since it may already be solved in the save.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class EnvTorch;
class MovableABDollyIntractable;
class PillarLootChest;

// All torches have to burn.
class PillarLootChestTorchesActivator : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateState();

  Ref<PillarLootChest> _pillarLootChest;
  std::vector<Ref<EnvTorch>> _torches;
};

// All statues have to stand in their places and face their targets.
class PillarLootChestActivator_InteractionValidator : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override { UpdateState(); }
  void Describe(Fields& f) override;

 private:
  void UpdateState();

  Ref<PillarLootChest> _pillarLootChest;
  std::vector<Ref<MovableABDollyIntractable>> _interactables;
};

// Makes the chest the target of such a puzzle's statues, and turns and moves them at random if that is set. Shows the
// puzzle solved if the chest is open.
class PillarLootChest_StatuesRandomizer : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void PlaceStatue(const MovableABDollyIntractable& statue, bool isSolved) const;
  void TurnStatue(const MovableABDollyIntractable& statue, bool isSolved) const;

  Ref<PillarLootChest> _pillarLootChest;
  std::vector<Ref<MovableABDollyIntractable>> _interactables;
  bool _randomizeRotation = true, _randomizePosition = false;
};
