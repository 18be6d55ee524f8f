// What the player sees when the hero has died: ways to get up on the spot. Closing it sends him to his fountain.
#pragma once
#include "game/save/schema/economy/wallet.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ItemData;
class PricePresenter;
class RewardedAdButton;
class UILocalizedLabel;

class Window_Defeat : public KorvaneWindow {
 public:
  CurrencyAmount Price;  // of getting up this time

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void BindEvents();
  void ShowMessage(bool canRevive);
  void ShowChoices(bool canRevive);
  Task<> ShowTokenIcon();
  void FadeMusic(float volume);

  void ReviveForPrice();
  void ReviveForToken();
  void ReviveForAd();
  void Revive();
  Task<> Respawn();

  Ref<UiButton> _paid, _useReviveToken, _cantReviveContinue;
  Ref<PricePresenter> _paidPricePresenter;
  CurrencyAmount _startPrice{CurrencyType::Crystal, 10};  // and one more for each level
  Ref<RewardedAdButton> _rewardedAd;
  Ref<UILocalizedLabel> _message, _totalDeathCount, _tokensCount;
  Ref<UiImage> _reviveTokenIcon;
  Ref<SceneObject> _onlyForRevive;

  Ref<ItemData> _token;  // an IReviveTokenData
  bool _used = false;    // it acts once: he gets up, or he respawns
};
