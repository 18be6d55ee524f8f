// Gives a tool its charges back while the hero is in the world, also while the game is paused.
#pragma once
#include "engine/scene/component.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"

class ChargeableToolRecharger : public Component {
 public:
  // One for each unique mechanic and each item that has charges. They end with the scene.
  static void CreateAll(Scene& scene);

  void Initialize(const IChargeableToolData& tool) { _tool = &tool; }
  void OnFirstFrame() override { Recharge().Detach(); }

 private:
  Task<> Recharge();
  void EarnOneSecond();

  Ref<const IChargeableToolData> _tool;  // and not its record, which is another one after a save was loaded
};
