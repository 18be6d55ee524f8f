// Gives the hero his rewards for killing a boss, once.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/items/reward.hpp"

// This component is on the boss's object, or on the one that stands for a boss of several bodies. The additional
// rewards come first, then those that every boss gives.
class BossRewards : public Component, public IBoss {
 public:
  static inline Event<BossRewards&> Defeated;

  void ReceiveRewards();  // called when the boss dies
  const std::string& BossId() const { return _bossId; }

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<Health> _health;  // the rewards come at its death, or at that of _bossInterface
  Ref<IBossOverlayData> _bossInterface;
  std::vector<Reward> _additionalRewards;
  std::string _bossId;  // his name in the statistics
  bool _rewardsReceived = false;
};
