// How large the console is drawn, in percent.
#pragma once
#include "engine/scene/scene_object.hpp"

class UiButton;
class UiInputField;
class UiScaler;

// Scale and step are kept for the next start.
class UICanvasScaler : public Component {
 public:
  static constexpr std::string_view PrefsSaveUIScale_ScaleValue = "DebugConsoleUICanvasScalerCurrentScale",
                                    PrefsSaveUIScale_ScaleStep = "DebugConsoleUICanvasScalerScaleStep";
  static constexpr int DefaultScale = 150;

  int CurrentScale() const;
  int ScaleStep() const;  // by which the buttons change the scale

  void SetScale(int value);
  void ConsoleScale(int value, bool step);
  void RefreshConsoleScale() { SetScale(CurrentScale()); }

  void OnCreated() override;
  void OnEnabled() override { RefreshConsoleScale(); }
  void Describe(Fields& f) override;

 private:
  void ResetInput();
  void Submit();

  Ref<UiScaler> _scaler;
  Vec2 _initialResolutionReference{1920, 1080};  // in units, at 100 percent
  Ref<UiButton> _plus, _minus;
  Ref<UiInputField> _exact;
  int _step = 10;
};
