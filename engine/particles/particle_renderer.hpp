// Shows the particles of the system on the same object.
#pragma once
#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh.hpp"

enum class ParticleFacing : uint8_t {
  View,      // turned towards the eye
  Velocity,  // towards the eye too, but as long as the way on which they fly
  World,     // as their own rotation says
};

class ParticleRenderer : public Renderer {
 public:
  ParticleRenderer() { AlwaysFindBounds(); }

  ParticleFacing Facing = ParticleFacing::View;
  float Stretch = 0.05f;   // how many seconds of their way it is
  bool HasFrames = false;  // flat ones show the frame Custom2.Y: their u begins there, and the shader scales it
  Ptr<Mesh> Body;          // shown in place of flat squares, with its own colours; keep it small

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  struct Shown;
  ParticleSystem* System() const;
  void AddFlat(SceneItems& items, const ParticleSystem& system, std::span<const Particle> live) const;
  void AddBodies(SceneItems& items, const ParticleSystem& system, std::span<const Particle> live) const;

  mutable Ref<ParticleSystem> _system;  // kept, because the bounds are asked for in every frame
};
