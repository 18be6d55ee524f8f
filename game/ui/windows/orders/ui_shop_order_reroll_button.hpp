// Replaces one order of a board with another in return for an ad. The new one can't be replaced again, and only a few
// orders of a board can be replaced each day.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class MerchantOrder;
class RewardedAdButton;
class UILocalizedLabel;

class UIShopOrderRerollButton : public Component {
 public:
  Event<> Rerolled;

  void Initialize(Ptr<MerchantOrder> order);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  int RemainingRerolls() const;
  void UpdateUI();
  void Reroll(bool rewarded);

  Ref<RewardedAdButton> _adButton;
  Ref<UILocalizedLabel> _adCountLabel;
  Ref<SceneObject> _limitReached;
  int _maxRerollsPerDay = 3;

  Ptr<MerchantOrder> _order;
  std::vector<Subscription> _orderWatch;
};
