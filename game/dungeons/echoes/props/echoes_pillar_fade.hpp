// A pillar that the player can see through while the hero is behind it.
#pragma once
#include "engine/render/renderer.hpp"
#include "game/enemies/framework/update_timer.hpp"

class EchoesPillarFade : public Component {
 public:
  bool IsClear() const { return _isClear; }

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { Show(false); }
  void Describe(Fields& f) override;

 private:
  bool Covers() const;  // whether it hides the hero from the camera
  void Show(bool clear);

  std::vector<Ref<Renderer>> _renderers;
  Ptr<Material> _clear;
  float _checkSeconds = 0.2f;
  std::vector<float> _eyeHeights{0.3f, 1.2f};

  std::vector<Ref<Collider>> _colliders;
  std::vector<ShadowCasting> _shadows;  // of each renderer, while the pillar is opaque
  UpdateTimer _check;
  bool _isClear = false;
};
