// The window that opens when the hero has died. It offers ways to revive him on the spot. If it is closed, he respawns
// at his fountain, or leaves the dungeon.
#pragma once
#include "game/save/schema/economy/wallet.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ItemData;
class PricePresenter;
class RewardedAdButton;
class UILocalizedLabel;

class Window_Defeat : public KorvaneWindow {
 public:
  CurrencyAmount Price;  // the price of reviving the hero this time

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
  CurrencyAmount _startPrice{CurrencyType::Crystal, 10};  // plus one for each level of the hero
  Ref<RewardedAdButton> _rewardedAd;
  Ref<UILocalizedLabel> _message, _totalDeathCount, _tokensCount;
  Ref<UiImage> _reviveTokenIcon;
  Ref<SceneObject> _onlyForRevive;

  Ref<ItemData> _token;  // an IReviveTokenData
  bool _used = false;    // the hero was revived or has respawned already, so the window does nothing more
};
