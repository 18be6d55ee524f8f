// What the hero gets for a boss, once.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/items/reward.hpp"

// On the boss, or on what stands for a boss of several bodies. The extras come first, then what every boss brings.
class BossRewards : public Component, public IBoss {
 public:
  static inline Event<BossRewards&> Defeated;

  void ReceiveRewards();  // by itself when he dies
  const std::string& BossId() const { return _bossId; }

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ref<Health> _health;  // either of the two settles that he is dead
  Ref<IBossOverlayData> _bossInterface;
  std::vector<Reward> _additionalRewards;
  std::string _bossId;  // in the statistics
  bool _rewardsReceived = false;
};
