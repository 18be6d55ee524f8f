// A status that has to be built up: each application drains a pool of the target, and the one that empties the pool
// starts the status.
#pragma once
#include "game/combat/health/elemental_health.hpp"
#include "game/combat/over_time/dot.hpp"

class AudioEffect;
class CustomAudioSource3D;

// The status hurts the target's Health, and refills the pool when it ends. A target without the pool gets the status at
// once.
class ElementalDotBase : public ADot {
 public:
  struct Kind {
    DamageType ImposeDamageType, DotDamageType;  // of each application, and of the ticks
    std::string_view VfxName = {};               // particles on the skin while the status runs
    std::string_view SfxName = {};               // sound that loops while it runs
  };

  DamageType ImposeDamageType() const { return _kind.ImposeDamageType; }
  DamageType DotDamageType() const { return _kind.DotDamageType; }
  std::string_view DotTypeGuid() const override { return DotDamageType().Guid(); }
  Ref<ElementalHealthBase> ElementalHpBase() const { return _pool; }
  float ExtraDps() const;  // the size of the pool, spread over the duration; 0 for kinds whose ticks don't hurt

 protected:
  ElementalDotBase(SceneObject& target, DotMultipleActivationType activationType, Kind kind,
                   Ref<ElementalHealthBase> pool, const Entity* whole);
  void Counter(Ref<ElementalHealthBase> pool);  // each tick undoes some of the build-up of another element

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

// `Pool` is the component of the target that the status drains. `Countered` are the pools of the elements that it
// counteracts.
template <class Pool, class... Countered> class ElementalDot : public ElementalDotBase {
 public:
  Ref<Pool> ElementalHp() const { return ElementalHpBase().template As<Pool>(); }

 protected:
  ElementalDot(SceneObject& target, DotMultipleActivationType activationType, Kind kind, const Entity* whole)
      : ElementalDotBase(target, activationType, kind, target.Find<Pool>(), whole) {
    (Counter(target.Find<Countered>()), ...);
  }
};
