// Small components on a weapon's model: effects during attacks, a shake of the camera, a place for glows.
#pragma once
#include <vector>

#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/update_timer.hpp"

class AudioEffect;
class ImpulseSource;
class ParticleSystem;

// Sits at the wielder's feet. Play() starts the effect whose Id is the event's integer, if there is one.
class WeaponEventVfxHolder : public Component {
 public:
  struct PerName {
    int Id = 0;
    std::vector<Ref<ParticleSystem>> Particles;
    Ptr<AudioEffect> Sfx;
    void Describe(Fields& f) {
      f("id", Id);
      f("particles", Particles);
      f("sfx", Sfx);
    }
  };

  void Play(const AnimationEvent& event) const;
  void Describe(Fields& f) override { f("fxPerName", _fxPerName); }

 private:
  std::vector<PerName> _fxPerName;
};

// Plays an effect of a WeaponEventVfxHolder at an event of the wielder's animation, such as the dust where a sword
// meets the ground.
class WeaponEventVfx : public Component {
 public:
  void OnCreated() override { Attach().Detach(); }
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  Task<> Attach();
  void OnEvent(const AnimationEvent& event) const;

  Ref<Weapon> _weapon;
  Ptr<Template> _fxHolderTemplate;
  Name _eventName = "hit-ground";
  Ref<WeaponEventVfxHolder> _fxHolder;
};

// Shakes the camera when the weapon strikes the scenery, and at the "hit" event of an attack animation.
class WeaponCameraShaker : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Weapon> _weapon;
  Ref<ImpulseSource> _impulse;
  UpdateTimer _timer;
};

// The glow of an element comes out of this object's mesh, which itself isn't seen.
class WeaponModifierFxHolder : public Component {
 public:
  void OnEnabled() override;
};
