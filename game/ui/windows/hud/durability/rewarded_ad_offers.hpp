// Now and then offers to repair the hero's equipment in return for watching an ad. The panel slides in, and out again
// after a minute. On a gamepad, Select accepts the offer.
#pragma once
#include <string>

#include "engine/assets/asset_ref.hpp"
#include "engine/scene/component.hpp"

class AudioEffect;
class MoveAnimation;
class RewardedAdButton;
class UILocalizedLabel;

class RewardedAdOffers : public Component {
 public:
  static constexpr int OffersDuration = 60;  // seconds for which an offer stays

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> ObserveRepairOffer();
  Task<> ShowOffer();
  void Leave(bool instant = false);
  void ShowTimeLeft(int seconds);
  void Repair();

  Ref<MoveAnimation> _appearAnimation;
  Ref<RewardedAdButton> _repairAll;
  Ref<UILocalizedLabel> _timerLabel;
  AssetRef<AudioEffect> _repairSfxRef;
  CancelSource _offer;  // cancelled to end the countdown of the current offer
  std::string _timerText;
  bool _wasSelectFree = false;
};
