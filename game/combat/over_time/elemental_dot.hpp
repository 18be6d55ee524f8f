// A status that has to be built up: applications empty a pool of the target's, and the one that empties it starts it.
#pragma once
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/over_time/dot.hpp"

class AudioEffect;
class CustomAudioSource3D;

// It hurts the target's Health, and refills the pool when it ends. A target without the pool gets it at once.
class ElementalDotBase : public ADot {
 public:
  struct Kind {
    DamageType ImposeDamageType, DotDamageType;  // of each application, and of the ticks
    std::string_view VfxName = {};               // comes out of the skin while it runs,
    std::string_view SfxName = {};               // and this loops
  };

  DamageType ImposeDamageType() const { return _kind.ImposeDamageType; }
  DamageType DotDamageType() const { return _kind.DotDamageType; }
  std::string_view DotTypeGuid() const override { return DotDamageType().Guid(); }
  Ref<ElementalHealthBase> ElementalHpBase() const { return _pool; }
  float ExtraDps() const;  // the pool's size, spread over the duration; only of kinds whose ticks hurt

 protected:
  ElementalDotBase(SceneObject& target, DotMultipleActivationType activationType, Kind kind,
                   Ref<ElementalHealthBase> pool, const Entity* whole);
  void Counter(Ref<ElementalHealthBase> pool);  // every tick takes back some of another element's build-up

 private:
  void BuildUp(ValidationArgs& start);
  void Hurt(const TickArgs& tick);
  Task<> PlaySound();
  void StopSound();
  Task<> ShowOnSkin();
  void FadeFromSkin();

  Kind _kind;
  Ref<SceneObject> _target;
  Ref<HealthBase> _health;
  Ref<ElementalHealthBase> _pool;
  Ref<SceneObject> _vfx;
  Ptr<AudioEffect> _sfx;
  Ref<CustomAudioSource3D> _sfxInstance;
};

// `Pool` is the target's component that it drains, `Countered` are those of the elements that it works against.
template <class Pool, class... Countered> class ElementalDot : public ElementalDotBase {
 public:
  Ref<Pool> ElementalHp() const { return ElementalHpBase().template As<Pool>(); }

 protected:
  ElementalDot(SceneObject& target, DotMultipleActivationType activationType, Kind kind, const Entity* whole)
      : ElementalDotBase(target, activationType, kind, target.Find<Pool>(), whole) {
    (Counter(target.Find<Countered>()), ...);
  }
};
