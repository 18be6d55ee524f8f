// Uploads the progress, and shows the code by which another device fetches it.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UiGroup;
class UILocalizedLabel;
class UiInputField;

class Window_ExportProgress : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void ShowPage(Ref<SceneObject> shown);
  Task<> Export();
  void Copy();
  void FlashCopied();
  Task<> Share();

  Ref<UiButton> _export, _copy, _share;
  Ref<SceneObject> _info, _exporting, _exported, _error;
  Ref<UILocalizedLabel> _reason;  // why it has failed
  Ref<UiInputField> _guid;
  Ref<UiGroup> _copied;  // a word that lights up and fades

  Guid _exportedGuid;
  Tween _copiedFade;
};
