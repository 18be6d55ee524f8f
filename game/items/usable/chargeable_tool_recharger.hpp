// Gives a tool its charges back during play, in dungeons too, even while the game is paused.
#pragma once
#include "engine/scene/component.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"

class ChargeableToolRecharger : public Component {
 public:
  // Creates one for each unique mechanic and each kind of item with charges. They are destroyed with the scene.
  static void CreateAll(Scene& scene);

  void Initialize(const IChargeableToolData& tool) { _tool = &tool; }
  void OnFirstFrame() override { Recharge().Detach(); }

 private:
  Task<> Recharge();
  void EarnOneSecond();

  Ref<const IChargeableToolData> _tool;  // not its record, since loading a save makes a new one
};
