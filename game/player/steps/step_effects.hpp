// What flies up under a foot: dust, or whatever the ground has instead. One copy of each effect serves all steps.
#pragma once
#include "engine/core/quick_random.hpp"
#include "engine/core/table.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/collider.hpp"
#include "game/props/footprints/foot_prints_settings.hpp"

class StepEffects {
 public:
  Ptr<Template> Dust;
  Ptr<FootPrintsSettings> Grounds;  // null: all ground is dusty

  void Emit(Vec3 position, const CastHit& ground);
  void Dispose();

 private:
  struct StepEmitter {
    Ref<SceneObject> Root;
    std::vector<Ref<ParticleSystem>> Systems;
  };

  const FootPrintsSettings::StepFx* StepFxOf(Collider& ground);
  const StepEmitter& EmitterOf(Template& effect);

  Table<Ref<Template>, StepEmitter> _emitters;
  Table<Ref<Collider>, int> _stepFxByCollider;
  QuickRandom _random;
};
