// A crystal in chains. Once the hero has touched it, portals open around it: enemies come out of some, and others
// shoot.
#pragma once
#include <memory>
#include <vector>

#include "engine/math/curve.hpp"
#include "game/dungeons/defence/defence_trial.hpp"
#include "game/dungeons/logic/split_mix64.hpp"
#include "game/dungeons/traps/dungeon_portal_pool.hpp"

class AnimatorEvents;
class AudioEffect;
class DungeonDamagePortal;
class ParticleSystem;
class RopeLineRenderer;

class DungeonBlackCrystal : public DefenceTrial {
 public:
  using DefenceTrial::Validate;

  struct FloorTuning {
    int Floor = 0;  // the first floor to which it applies
    float Minutes = 0;
    int MaxAliveEnemies = 0;  // while this many live, no more enemies are sent
    void Describe(Fields& f);
  };
  DungeonBlackCrystal();
  const FloorTuning& Tuning() const;  // for the floor of its stage
  int MaxDamagePortalsAtOnce() const;

  LocString TaskText() const override;

  void OnCreated() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  using Sounds = std::vector<Ptr<AudioEffect>>;

  void SetUp(const PlacedDungeonBlock& placed) override;
  int FullSeconds() const override;
  void Begin() override;
  Task<> Succeed() override;
  Task<> Fail() override;
  void ShowSolved() override;

  Task<> PlayEnding();
  void Become(SceneObject& remains);  // shows `remains` instead of the chained crystal
  void Play(const Sounds& sounds) const;

  // The assault (dungeon_black_crystal_assault.cpp).
  void PoolPortals();
  Task<> Assault();
  Task<> SpawnEnemies();
  void OpenPortals(int cycle);
  Task<> SpawnPortal(int spot, int enemies, int cycle, int index);
  Task<> DamagePortals();
  Task<> FireVolley(int wave, float time);

  Ref<AnimatorEvents> _events;  // on the animator's object
  Ref<SceneObject> _body, _broken, _success;
  std::vector<Ref<RopeLineRenderer>> _chains;
  Ref<ParticleSystem> _activatedVfx, _deathVfx, _successVfx;
  std::vector<FloorTuning> _floorTuning;  // in ascending order of floors
  Sounds _failSfx, _successSfx, _brokenSfx, _successFallSfx;

  int _maxPortalsCount = 3, _spawnPerCycle = 3;
  float _minDelayBetweenSpawns = 15;
  std::vector<Ref<Transform>> _spawnerPortals;
  std::vector<Ref<DungeonDamagePortal>> _damagePortals;
  // By the share of the time that has passed: how many different attacks a portal has, how many portals open in a
  // volley, and the longest pause between two volleys, in seconds.
  Curve _maxAnimationPerNormalizedTime, _maxDamagePortalsPerNormalizedTime, _damagePortalsEachSeconds;
  Ptr<AudioEffect> _portalOpen;

  SplitMix64 _spawnRandom{0}, _portalRandom{1};
  std::unique_ptr<DungeonPortalPool<Transform>> _spawnerPool;
  std::unique_ptr<DungeonPortalPool<DungeonDamagePortal>> _damagePool;
  std::vector<int> _freeSpots;  // the indices of spots without an open spawner portal
};
