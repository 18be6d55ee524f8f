// A notice in the main menu that shows the state of the background download.
#pragma once
#include "game/content/packs/auto/content_pack_auto.hpp"
#include "game/ui/windows/content_packs/content_pack_totals.hpp"

class UILocalizedLabel;
class UiButton;
class UiSlider;

class UIContentPackMenuNotice : public Component {
 public:
  static constexpr double DoneSeconds = 4;

  static void SetPreview(std::optional<ContentPackNotice> notice);  // shown instead of the true state

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  void Show(ContentPackNotice notice);
  Task<> HideDoneLater();

  Ref<SceneObject> _panel, _progress, _done;
  Ref<UILocalizedLabel> _message, _barLabel, _downloadNowTitle, _downloadNowSize, _doneLabel;
  Ref<UiSlider> _bar;
  Ref<UiButton> _cancel, _downloadNow;

  ContentPackAmount _amount;
  LocInt _missingMegabytes, _spaceMegabytes;
  std::optional<ContentPackNotice> _shown;
  bool _isHidingDone = false;
};
