// Pulls the particles of the system on its object to a target, and counts those that arrive.
#pragma once
#include "engine/scene/scene_object.hpp"

class ParticleSystem;

class ParticlesAttractor : public Component {
 public:
  Ref<Transform> AttractTo;  // null: the particles go their own way
  float DissolveRange = 2;   // nearer than this they have arrived
  float AttractionDurationMin = 2, AttractionDurationMax = 3;
  float MinSpeed = 5;
  float AccelerationFactor = 0.3f;  // the share of full speed that each percent of a particle's life adds

  Event<int> DissolvedThisFrame;  // never raised with 0

  void OnEnabled() override;
  void OnDisabled() override { _stepped = nullptr; }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Attract(ParticleSystem& particles, float seconds);
  Subscription _stepped;
  int _dissolvedCount = 0;
};
