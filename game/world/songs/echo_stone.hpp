// A stone that sings and glows when it is struck, and stays lit until its shrine puts it out.
#pragma once
#include "engine/particles/particle_system.hpp"
#include "engine/render/renderer.hpp"
#include "game/audio/audio_effect.hpp"

class EchoRings;
class Health;
class Light;

class EchoStone : public Component {
 public:
  Event<EchoStone&> Activated;  // when it becomes lit

  void Initialize(Ptr<AudioEffect> audioEffect, Ref<EchoRings> rings, int ringPattern);
  int RingPattern() const { return _ringPattern; }
  bool IsLit() const { return _activated; }
  void Activate();
  void Deactivate();

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void SetSoundGlow(float level);
  Task<> PlaySoundGlow(float soundTime);
  Task<> FadeGlow(float to, float seconds, CancelToken until);

  Ref<Health> _hp;
  Ref<Light> _glowLight;  // this and _vfx are on while the stone is lit
  Ref<ParticleSystem> _vfx;
  std::vector<Ref<Renderer>> _soundGlow;  // these glow while its rings are seen
  float _soundGlowFadeIn = 0.15f, _soundGlowFadeOut = 0.6f;

  Ptr<AudioEffect> _audioEffect;
  Ref<EchoRings> _rings;
  int _ringPattern = 0;
  bool _activated = false;
  PropertySet _glowBlock;
  Color _glowEmission;
  float _glowLevel = 0;
  CancelSource _glowing;
};
