// The card of a free pack in the shop panel. It shows when the pack will be available again.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class DonatePanelPage;
class FreePackData;
class UILocalizedLabel;
class UIMultipleAdWatch;
class UITimer;
class UiButton;

class UIFreePack : public Component, public IAlertSource {
 public:
  int Count() const override;  // 1 while the pack can be taken
  const FreePackData& Data() const { return *_data; }
  UiButton& Button() const { return *_button; }  // a click takes the pack if it costs no ads

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Claim();
  void UpdateUI();
  void UpdateButtons();
  void ShowCaptions();
  Task<> UpdateWhenRestored(DateTime restoresAt);

  Ref<DonatePanelPage> _page;
  Ref<UITimer> _timer;
  Ref<UiButton> _button, _info;
  Ref<UIMultipleAdWatch> _rewardedAdButton;
  Ref<UILocalizedLabel> _freeLabel;
  Ref<SceneObject> _soldOutOverlay, _waitTimerOverlay;
  Ptr<FreePackData> _data;
  bool _isClaiming = false;
};
