// Beside the scaler of what is drawn together with the HUD, so that both keep clear of one another on every screen.
#pragma once
#include "engine/scene/component.hpp"

class ScalesLikeHud : public Component {
 public:
  void OnCreated() override { OnFrame(); }
  void OnFrame() override;
};
