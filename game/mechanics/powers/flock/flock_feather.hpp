// What one feather of the flock looks like: one of several shapes, and larger while it flies.
#pragma once
#include "engine/render/trail_renderer.hpp"
#include "game/mechanics/effects/falling_copies.hpp"

class FlockFeather : public Component, public IStuckInBody {
 public:
  void Launch();
  void Settle();  // when the feather sticks in a body, or falls
  void Describe(Fields& f) override;

 private:
  void ScaleModel(float scale) const;

  Ref<TrailRenderer> _trail;
  std::vector<Ref<SceneObject>> _looks;
  Ref<Transform> _model;
  std::vector<Ref<Renderer>> _renderers;
  Ptr<Material> _material;
  float _flightScale = 0.7f, _stuckScale = 0.5f;
};
