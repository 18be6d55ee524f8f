// The window of one timed offer: the pack of its present phase, how long that lasts, and the button that takes it.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class DonatePackOffer;
class IInventoryItem;
class PackPreviewImage;
class Timeline;
class TimelineDirector;
class UILocalizedLabel;
class UIPackContents;
class UITimer;

class Window_PackOffer : public KorvaneWindow {
 public:
  Window_PackOffer& Initialize(Ptr<DonatePackOffer> packOffer);  // before it is opened
  static Task<> OpenByHand(Ptr<DonatePackOffer> packOffer);      // because the player has asked for it
  static std::string DiscountText(double discount);              // "-40%"

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void InternalClose() override;  // ignored while the close button is inactive

 private:
  void Present();
  void ShowPhase();
  void RevealDiscount();
  void RevealCloseButton();
  Task<> ShowDetails(Ptr<IInventoryItem> item);
  Task<> TakePack();

  Ref<UILocalizedLabel> _title, _subtitle, _tooltip, _discountLabel;
  Ref<SceneObject> _tooltipHolder, _decoyPricesHolder, _pricesHolder, _decoyPriceSpace;
  Ref<UIPackContents> _contents;
  Ref<PackPreviewImage> _preview;
  Ref<UITimer> _timer;
  Ref<UiButton> _take;
  Ref<TimelineDirector> _discountAnimation;
  Ptr<Timeline> _showAnimation;

  Ptr<DonatePackOffer> _packOffer;
  Ptr<DonatePack> _shownPack;
  bool _shownAsDecoy = false, _isRerun = false;
};
