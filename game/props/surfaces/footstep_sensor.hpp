// Raises dust and a sound wherever one of the given feet of a heavy creature comes down.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AudioEffect;
class ParticleSystem;

class FootstepSensor : public Component {
 public:
  void OnCreated() override { _isGrounded.assign(_feet.size(), false); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Stamp(Vec3 foot) const;

  std::vector<Ref<Transform>> _feet;
  Ref<ParticleSystem> _dustBurstParticles;
  LayerMask _groundLayer;
  float _checkDistance = 0.1f;  // below a foot
  Ptr<AudioEffect> _stepSound;
  std::vector<bool> _isGrounded;
};
