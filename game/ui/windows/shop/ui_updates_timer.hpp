// Counts down to a merchant's next update, and sells a few earlier ones a day for an ad each.
#pragma once
#include "engine/core/name.hpp"
#include "engine/scene/component.hpp"

class IMerchantRefreshSource;
class RewardedAdButton;
class UILocalizedLabel;

class UIUpdatesTimer : public Component {
 public:
  Event<> Expired;    // once; whoever hears it reads the source anew, which updates it
  Event<> Refreshed;  // the player has bought an update

  // `labelKey` is an entry of "Master" that takes how many such updates are left today, and how many there are in all.
  void Initialize(Ref<IMerchantRefreshSource> source, Name labelKey);
  int RemainingRefreshes() const;
  void Refresh(bool rewarded);

  void OnCreated() override;
  void OnEnabled() override { Tick().Detach(); }
  void OnDisabled() override { _ticking.Cancel(); }
  void Describe(Fields& f) override;

 private:
  Task<> Tick();
  void UpdateButtons();
  void UpdateTimer();

  Ref<UILocalizedLabel> _timer, _limitReachedLabel;
  Ref<RewardedAdButton> _adButton;
  Ref<SceneObject> _limitReached;
  int _maxRefreshesPerDay = 3;

  Ref<IMerchantRefreshSource> _source;
  Name _labelKey;
  bool _expired = false;
  CancelSource _ticking;
};
