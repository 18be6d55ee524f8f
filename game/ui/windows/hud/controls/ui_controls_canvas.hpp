// Fits the canvas of the controls to the shape of the screen and to the size that the player has chosen.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class UiRect;
class UiScaler;

class UIControlsCanvas : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override {
    MatchScreen();
    ApplyScale();
  }
  void OnFrame() override { MatchScreen(); }
  void Describe(Fields& f) override;

 private:
  void MatchScreen();
  void ApplyScale();

  Ref<UiScaler> _canvasScaler;  // of the HUD that it lies on
  Ref<UiRect> _content;         // holds every control
  Vec2 _screen;
};
