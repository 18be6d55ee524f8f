// A portal that opens in the air, takes aim and fires.
#pragma once
#include "engine/scene/scene_object.hpp"

class Animator;
class AudioEffect;
class ParticleSystem;

class DungeonDamagePortal : public Component {
 public:
  // Plays one of its attacks, which takes 5 s. `finished` is called then, unless the portal has been destroyed.
  void Activate(int animationIndex, Callback<void()> finished) { Run(animationIndex, std::move(finished)).Detach(); }

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Task<> Run(int animationIndex, Callback<void()> finished);

  Ref<Animator> _animator;
  Ref<ParticleSystem> _particles;
  std::vector<Name> _animations;  // states, one for each attack
  Ptr<AudioEffect> _laserSfx, _portalOpen;
};
