// Takes a code, and puts the progress that it stands for in the place of this device's.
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

// The copy is from a later version of the game: shows both.
class Window_ImportProgressFailedAppVersion : public KorvaneWindow {
 public:
  void Initialize(const LowerAppVersionImportException& exception);
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _importingVersion, _currentVersion;
};
