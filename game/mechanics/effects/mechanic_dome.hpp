// A half-transparent dome over the area in which a power works.
#pragma once
#include <string>

#include "engine/render/material.hpp"

class MeshRenderer;

namespace MechanicDome {
// A sphere without a collider; null without a material.
Ref<MeshRenderer> Create(std::string name, Ptr<Material> material, Vec3 center, float radius);

// `opacity` is a factor for the opacity of the whole dome. `look` is overwritten: the caller keeps it only so that its
// memory is reused.
void Paint(Ref<MeshRenderer> dome, PropertySet& look, Color color, float opacity);
}  // namespace MechanicDome

// A dome that fades in. When it is lifted, it takes on another colour, fades out and is destroyed. The owner has to
// call Tick() in every frame.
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
            const Look& look);  // replaces the last one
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
