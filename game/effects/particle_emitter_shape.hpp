// Makes particles come out of a body or a blade. Call these functions before the particles wake: in the set-up of
// Clone.
#pragma once
#include "engine/core/ref.hpp"

class ParticleSystem;
class Renderer;
class SceneObject;

namespace ParticleEmitterShape {
void EmitFrom(Ref<ParticleSystem> particles, Ref<Renderer> renderer);  // its surface, or its bounds if it has no mesh
void EmitAllFrom(SceneObject& effect, Ref<Renderer> renderer);         // every system on the effect and below it
bool CanSample(const Renderer& renderer);
void FitToBounds(ParticleSystem& particles, const Renderer& renderer);  // the ellipsoid inside them
}  // namespace ParticleEmitterShape
