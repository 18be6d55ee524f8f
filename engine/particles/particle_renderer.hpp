// Shows the particles of the system on the same object.
#pragma once
#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh.hpp"

enum class ParticleFacing : uint8_t {
  View,      // turned towards the camera
  Velocity,  // turned towards the camera, but stretched along their velocity
  World,     // turned by their own rotation
};

class ParticleRenderer : public Renderer {
 public:
  ParticleRenderer() { AlwaysFindBounds(); }

  ParticleFacing Facing = ParticleFacing::View;
  float Stretch = 0.05f;   // for Velocity: particles are at least as long as their flight in this many seconds
  bool HasFrames = false;  // flat particles show frame Custom2.Y; the shader must divide u by the number of frames
  Ptr<Mesh> Body;          // replaces the flat squares, in its colours times the particle's; should have few vertices

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  struct Shown;
  ParticleSystem* System() const;
  void AddFlat(SceneItems& items, const ParticleSystem& system, std::span<const Particle> live) const;
  void AddBodies(SceneItems& items, const ParticleSystem& system, std::span<const Particle> live) const;

  mutable Ref<ParticleSystem> _system;  // cached, since the bounds are needed in every frame
};
