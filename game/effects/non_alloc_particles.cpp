/*
 * Plays effects by reusing one copy per template instead of cloning for each burst. SpawnVfx finds
 * or makes the copy, Burst moves it into place and emits from systems without a delay, and
 * DelayedBurster keeps the others until their time has come. Because all bursts of an effect share
 * that copy, each waiting burst carries its own placement.
 */
#include "game/effects/non_alloc_particles.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct Placement {
  Vec3 Position;
  Quat Rotation;
  Vec3 LossyScale;

  void Apply(Transform& root) const {
    root.SetPose(Position, Rotation);
    // Set as the local scale, so it equals the scale in the world only as long as no parent scales
    // the root.
    root.SetLocalScale(LossyScale);
  }
};

// Emits the largest count of every burst at once; the times set for the bursts aren't looked at.
void Fire(ParticleSystem& system) {
  for (auto& burst : system.Emission.Bursts) system.Emit(int(burst.Count.Max));
}

// Counts down the systems that start late. It is destroyed with its scene, as the copies are.
class DelayedBurster : public Component {
 public:
  struct DelayedBurst {
    float RemainingDelay;
    Ref<Transform> Root;
    Ref<ParticleSystem> BurstParticles;
    Placement Place;
  };
  static inline Ref<DelayedBurster> Current;

  static void Add(const DelayedBurst& burst) {
    if (!Current) Current = &Scenes::Active().Create("DelayedBurster").Add<DelayedBurster>();
    Current->_bursts.push_back(burst);
    Current->SetEnabled(true);
  }

  void OnFrame() override {
    // Switches itself off when nothing waits, and Add switches it on again.
    if (_bursts.empty()) {
      SetEnabled(false);
      return;
    }
    // The index only moves on for a burst that still waits. A finished one is replaced by the last
    // of the list, which then has to be handled at the same index.
    for (size_t i = 0; i < _bursts.size();) {
      DelayedBurst& burst = _bursts[i];
      // Each system counts on its own clock, so an unscaled one keeps its delay when the game's
      // time is slowed.
      const bool isUnscaled = burst.BurstParticles && burst.BurstParticles->Main.UnscaledTime;
      burst.RemainingDelay -= float(Time::Delta(isUnscaled ? Clock::Unscaled : Clock::Scaled));
      if (burst.RemainingDelay > 0) {
        ++i;
        continue;
      }
      if (burst.Root && burst.BurstParticles) {
        // Another spawn may have moved the shared copy during the delay, so it is put back in
        // place just before it emits.
        burst.Place.Apply(*burst.Root);
        Fire(*burst.BurstParticles);
      }
      burst = _bursts.back();
      _bursts.pop_back();
    }
  }

 private:
  std::vector<DelayedBurst> _bursts;
};

// The one live copy of an effect.
struct Particles {
  Ref<Transform> Root;
  std::vector<Ref<ParticleSystem>> Systems;

  static Particles Of(const ParticleSystem& effect) {
    // By default the copy would also start to play on its own, where the template stands.
    auto keepQuiet = [](ParticleSystem& copy) {
      for (auto system : copy.FindAllBelow<ParticleSystem>()) system->Main.PlayOnWake = false;
    };
    ParticleSystem& copy = Clone(effect, {}, keepQuiet);
    return {&copy.Tf(), copy.FindAllBelow<ParticleSystem>()};
  }

  void Burst(const Placement& place) const {
    if (Systems.empty()) return;
    place.Apply(*Root);
    for (auto system : Systems) {
      if (!system) continue;
      // The upper end of the delay's range is used, not a random value from it.
      const float delay = system->Main.StartDelay.Max;
      if (delay > 0)
        DelayedBurster::Add({delay, Root, system, place});
      else
        Fire(*system);
    }
  }
};

Table<Ref<ParticleSystem>, Particles> vfxInstances;
}  // namespace

// Statics would otherwise carry references to copies of an earlier run into the next.
START_UP(ResetStatics, [] {
  vfxInstances.Clear();
  DelayedBurster::Current = nullptr;
});

void NonAllocParticles::SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Quat rotation, Vec3 lossyScale) {
  if (!effect) return;
  Particles& copy = vfxInstances[effect];
  // The root is empty for an effect that is new here, and also when the copy was destroyed with
  // its scene. Both cases fill the same slot with a fresh copy.
  if (!copy.Root) copy = Particles::Of(*effect);
  copy.Burst({position, rotation, lossyScale});
}

// For callers that know only a direction, such as the normal of a surface: the rotation is built
// from the world's forward and this up.
void NonAllocParticles::SpawnVfx(Ref<ParticleSystem> effect, Vec3 position, Vec3 up, Vec3 lossyScale) {
  SpawnVfx(effect, position, Quat::Look(Vec3::Forward, up), lossyScale);
}

void NonAllocParticles::SpawnVfx(Ref<ParticleSystem> effect, Ref<Transform> position) {
  if (position) SpawnVfx(effect, position->Position(), position->Rotation(), position->LocalScale());
}
