// A button to pay by watching one or several ads, and a bar that shows how many have been watched. Its look is the
// preset "ad-watch".
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/core/observable_property.hpp"

class RewardedAdButton;
class UILocalizedLabel;
class UiImage;
class UiStack;

// The counter of watched ads. It is in the save, where a restock of the shop may delete it: then Watched is null.
struct WatchedAdCountAdapter {
  Ref<IObservableProperty<int>> Watched;
  int MaxAds = 0;
  int Count() const { return Watched ? Watched->Value() : 0; }
};

class UIMultipleAdWatch : public Component {
 public:
  Event<> RewardedAdEnded;  // after each ad
  Event<> RewardReceived;   // after the last ad. The listener grants the reward, lowers the count and calls UpdateUI

  void Initialize(WatchedAdCountAdapter watchedCount);
  void UpdateUI();
  ::RewardedAdButton& RewardedAdButton() const { return *_rewardedAdButton; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void CountAd();
  void BuildSegments(int count);

  Ref<::RewardedAdButton> _rewardedAdButton;
  Ref<SceneObject> _singleAdContent, _multipleAdContent;
  Ref<UiStack> _emptyLayout, _filledLayout;
  Ref<UiImage> _delimiterTemplate, _leftTemplate, _centerTemplate, _rightTemplate;
  Ref<UILocalizedLabel> _countLabel, _maxCountLabel, _remainingCountLabel;

  WatchedAdCountAdapter _watchedCount;
  std::vector<Ref<UiImage>> _segments;
};
