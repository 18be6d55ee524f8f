// A stepping stone that cracks under the hero and sinks. After a while it rises again.
#pragma once
#include "engine/physics/collider.hpp"

class AudioEffect;
class ParticleSystem;
class Template;

class HewnCaveSinkingStone : public Component {
 public:
  bool Armed = true;  // if false, it never sinks

  void OnCreated() override { _rest = Tf().LocalPosition(); }
  void OnTriggerEnter(Collider& other) override;
  void Describe(Fields& f) override;

 private:
  Task<> CollapseAsync();
  Task<> MoveTo(float height, double seconds, Ease ease);

  Ref<ParticleSystem> _dust;
  Ptr<Template> _splash;
  Ptr<AudioEffect> _crackSfx, _sinkSfx;
  Vec3 _shake{0.06f, 0.02f, 0.06f};  // metres

  Vec3 _rest;
  bool _busy = false;
};
