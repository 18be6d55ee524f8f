// Asks for a code, and replaces this device's progress with the one that the code stands for.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class UILocalizedLabel;
class UiInputField;
struct LowerAppVersionImportException;

class Window_ImportProgress : public KorvaneWindow {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void CheckCode(const std::string& text);
  void Import();

  Ref<SceneObject> _info, _importing, _wrongCodeFormat;
  Ref<UiButton> _continue, _import;
  Ref<UiInputField> _importCode;
};

// Shown if the progress was exported by a version of the game that is too new. Shows both versions.
class Window_ImportProgressFailedAppVersion : public KorvaneWindow {
 public:
  void Initialize(const LowerAppVersionImportException& exception);
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _importingVersion, _currentVersion;
};
