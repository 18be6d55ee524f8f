// What one of the hero's ascensions costs.
#pragma once
#include <span>
#include <vector>

#include "engine/assets/assets.hpp"
#include "game/items/reward.hpp"

class PlayerAscensionSettings : public Asset {
 public:
  // The step that leads on from `currentAscension`. Beyond the last step the last one repeats; null if there are none.
  static Ptr<PlayerAscensionSettings> ForNextAscension(std::span<const Ptr<PlayerAscensionSettings>> settings,
                                                       int currentAscension);
  static int RequiredCount(const Reward& reward) { return reward.ItemsCount.value_or(1); }

  int AscensionLevel() const { return _ascensionLevel; }  // used only to sort the steps
  CurrencyAmount GoldPrice() const { return {CurrencyType::Gold, _goldPrice}; }
  const std::vector<Reward>& RequiredResources() const { return _requiredResources; }  // items or money
  std::vector<Reward> RequiredItems() const;

  void Describe(Fields& f) override;

 private:
  int _ascensionLevel = 0, _goldPrice = 0;
  std::vector<Reward> _requiredResources;
};
