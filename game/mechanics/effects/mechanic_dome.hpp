// A half-transparent dome over the area in which a power works.
#pragma once
#include <string>

#include "engine/render/material.hpp"

class MeshRenderer;

namespace MechanicDome {
// A ball that nothing touches; none without a material.
Ref<MeshRenderer> Create(std::string name, Ptr<Material> material, Vec3 center, float radius);

// The opacity dims its glow; the alpha of the colour stays. `look` is kept by the caller, to be filled again.
void Paint(Ref<MeshRenderer> dome, PropertySet& look, Color color, float opacity);
}  // namespace MechanicDome

// One dome, from its fading in until it lifts: it takes on another colour then, fades and is gone. Its owner calls Tick
// in every frame.
class FadingDome {
 public:
  FadingDome() = default;
  FadingDome(const FadingDome&) = delete;
  ~FadingDome() { Hide(); }

  struct Look {
    ::Color Color;
    float Opacity = 1, FadeIn = 0;
  };
  void Show(std::string name, Ptr<Material> material, Vec3 center, float radius,
            const Look& look);  // in place of another
  void Lift(Color color, float seconds);
  void MoveTo(Vec3 center);
  void Tick();
  void Hide();  // at once

  Ref<MeshRenderer> Renderer() const { return _dome; }
  bool IsShown() const { return bool(_dome); }
  bool IsLifting() const { return IsShown() && _isLifting; }

 private:
  void TickLift();

  Ref<MeshRenderer> _dome;
  PropertySet _painted;
  Look _look;
  Color _liftColor;
  float _liftTime = 0;
  double _since = 0, _liftsUntil = 0;
  bool _isLifting = false, _isSteady = false;
};
