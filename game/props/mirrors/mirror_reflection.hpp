// Shows the picture of the nearest mirror probe on its object's renderer.
#pragma once
#include "engine/core/event.hpp"
#include "engine/render/renderer.hpp"

class MirrorReflection : public Component {
 public:
  static constexpr float RepickDistance = 0.5f;

  void Pick();

  void OnEnabled() override;
  void OnDisabled() override { _probesChanged = nullptr; }
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Renderer> _renderer;
  Ptr<Texture> _appliedCubemap;
  Vec3 _pickedAt;
  Subscription _probesChanged;
};
