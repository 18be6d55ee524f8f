// The card of one timed offer. It is shown while the offer lasts; reruns come first.
#pragma once
#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/windows/offers/ui_iap_items_pack_presenter.hpp"

class DonatePackOffer;
class PackPreviewImage;
class UITimer;
class WindowBase;

class UIIapItemsPackPresenter_Offer : public UIIapItemsPackPresenterBase, public IAlertSource {
 public:
  void Initialize() override;
  void Opening() override;
  void Closing() override;
  int Count() const override;  // 1 while the player hasn't seen the offer's present phase
  void ValidateOfferVisibility();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { Closing(); }
  void Describe(Fields& f) override;

 private:
  void ShowOffer();
  Task<> FollowPhase();
  void HideSceneBelowWindows();
  Task<> OpenOffer();

  Ref<WindowBase> _window;
  Ref<UITimer> _offerTimer;
  Ref<UILocalizedLabel> _discountLabel;
  Ref<SceneObject> _decoyLookHolder, _offerLookHolder, _rerunBadge;
  Ref<PackPreviewImage> _preview;
  Ptr<DonatePackOffer> _offer;
  bool _opened = false;
};
