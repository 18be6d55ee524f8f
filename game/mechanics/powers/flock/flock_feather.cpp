/*
 * Switches a feather between its flying and its stuck look. Launch sets up shape, material, scale
 * and trail anew each time, since a pooled feather may still carry the state of its last use.
 */
#include "game/mechanics/powers/flock/flock_feather.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(FlockFeather);

void FlockFeather::Launch() {
  const int shown = _looks.empty() ? 0 : Random::Int(0, int(_looks.size()));
  for (int i = 0; i < int(_looks.size()); ++i) _looks[size_t(i)]->SetActive(i == shown);
  if (_material)
    for (const Ref<Renderer> renderer : _renderers) renderer->SetMaterial(_material);
  ScaleModel(_flightScale);
  if (!_trail) return;
  // Cleared before emission starts, or the old trail could still be seen at the new launch.
  _trail->Clear();
  _trail->Emitting = true;
}

void FlockFeather::Settle() {
  ScaleModel(_stuckScale);
  if (_trail) _trail->Emitting = false;
}

void FlockFeather::ScaleModel(float scale) const {
  if (_model) _model->SetLocalScale(Vec3::One * scale);
}

void FlockFeather::Describe(Fields& f) {
  f("trail", _trail);
  f("looks", _looks);
  f("model", _model);
  f("renderers", _renderers);
  f("material", _material);
  f("flightScale", _flightScale);
  f("stuckScale", _stuckScale);
}
