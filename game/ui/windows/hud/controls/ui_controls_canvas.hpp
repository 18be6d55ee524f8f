// Fits the canvas of the controls to the shape of the screen.
#pragma once
#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"

class UiScaler;

class UIControlsCanvas : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override { MatchScreen(); }
  void OnFrame() override { MatchScreen(); }

 private:
  void MatchScreen();

  Ref<UiScaler> _canvasScaler;  // of the HUD, or of the window that edits the layout
  Vec2 _screen;
};
