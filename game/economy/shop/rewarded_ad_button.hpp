// The button through which the player watches an ad. A listener to RewardReceived grants the reward.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "game/core/activation_stack.hpp"

class UILocalizedLabel;
class UiButton;

class RewardedAdButton : public Component {
 public:
  ActivationStack Disabler;              // hides it
  ActivationStack InteractionsDisabler;  // it is seen, but can't be used
  Event<> AdStart, RewardReceived;
  Event<> AdEnd;  // last, however the ad went

  bool Available() const;  // an ad is ready
  void SetKey(const LocString& caption);
  void Click();

  void OnCreated() override;
  void OnEnabled() override { UpdateUI(); }
  void Describe(Fields& f) override;

 private:
  Task<> OnTapped();
  Task<> ShowAd();
  void UpdateUI();

  Ref<UiButton> _button;
  Ref<SceneObject> _available, _unavailable;
  std::vector<Ref<UILocalizedLabel>> _labels;
  bool _isBusy = false;
};
