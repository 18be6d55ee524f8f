// Counts down to a merchant's next update, and offers a few earlier updates a day, for an ad each.
#pragma once
#include "engine/core/name.hpp"
#include "engine/scene/component.hpp"

class IMerchantRefreshSource;
class RewardedAdButton;
class UILocalizedLabel;

class UIUpdatesTimer : public Component {
 public:
  Event<> Expired;    // raised once when the time is up; the listener then updates the source
  Event<> Refreshed;  // after an early update

  // `labelKey` is a text in the table "Master" with two arguments: how many early updates are left today, and how many
  // there are a day.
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
