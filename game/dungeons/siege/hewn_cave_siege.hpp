// A spring in the cave that the hero must hold, while enemies come out of the tunnels and leap from the water.
#pragma once
#include <vector>

#include "game/dungeons/defence/defence_trial.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

class AudioEffect;
class ParticleSystem;

class HewnCaveSiege : public DefenceTrial {
 public:
  using Points = std::vector<Ref<Transform>>;
  HewnCaveSiege() : DefenceTrial("dungeon-siege", DefenceHorde::Loot::Stays) {}

  const Points& WaterPoints() const { return _waterPoints; }
  const Points& TunnelPoints() const { return _tunnelPoints; }

  LocString Name() const override { return {"Master", "Dungeon Siege Begin"}; }
  LocString TaskText() const override;
  void Describe(Fields& f) override;

 private:
  void SetUp(const PlacedDungeonBlock& placed) override;
  int FullSeconds() const override;
  void Begin() override;
  Task<> Succeed() override;
  Task<> Fail() override;
  void ShowSolved() override;

  // The enemies (hewn_cave_siege_spawning.cpp).
  Task<> SpawnLoop();
  Task<> Spawn(int wave, int index);

  Ref<SceneObject> _whole, _broken, _successFx;
  Ref<ParticleSystem> _flowing;
  Ptr<Template> _splash;
  Points _waterPoints, _tunnelPoints;
  int _spawnPerCycle = 3, _maxAliveEnemies = 5;
  float _minDelayBetweenSpawns = 6, _delayBetweenEnemies = 0.7f;
  Ptr<AudioEffect> _beginSfx, _brokenSfx, _heldSfx;

  SplitMix64 _pointRandom{1};
};
