// The puzzles that open a pillar chest. Each looks at the start too, since it may have been solved in the save.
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

// All statues have to stand in their places and face the chest. Then they are locked there.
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

// Scatters the statues of such a puzzle, or shows it solved if the chest is open.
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
