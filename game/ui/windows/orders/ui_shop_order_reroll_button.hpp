// Exchanges one order of a board for another, for an ad. Each order can be exchanged once, and a few of a board a day.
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
