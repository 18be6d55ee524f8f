// The arena, where the hero fights waves of enemies. A run begins when he walks in and ends with his death. Then the
// scene is loaded again, so each Arena object has only one run. It grants no rewards itself, and only counts what the
// hero gains.
#pragma once
#include <deque>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/arena/arena_wave_enemies.hpp"
#include "game/arena/arena_wave_plan.hpp"
#include "game/arena/arena_wave_settings.hpp"

class ArenaSpawner;
class GenericPlayerTrigger;

class Arena : public Component {
 public:
  using WaveSettings = ArenaWaveSettings;
  using EnemySettings = ArenaEnemySettings;
  static constexpr std::string_view GuiAddress = "ArenaGUI";

  std::vector<WaveSettings> InitialWaves, LoopWaves, BossWaves;  // BossWaves are the trials

  Event<Arena&> WaveStarted, EnemyKilled, WaveCleared, RecordBroken;
  static inline Event<Arena&> RunEnded;  // static, for listeners that outlive scenes

  static bool HoldsHero();                                 // whether the hero is inside the arena; he can't travel then
  bool IsPlayerInside() const { return _isPlayerInside; }  // stays true once he has come in
  bool IsRunning() const { return _isWorking && !_runEnded; }

  int Score() const { return _score; }  // the kills
  int WavesCleared() const { return _wavesCleared; }
  int TrialsCleared() const { return _trialsCleared; }
  int ExperienceGained() const { return _experienceGained; }
  int GoldPickedUp() const { return _goldPickedUp; }

  int WaveNumber() const { return _step.Number; }
  bool IsTrialWave() const { return _step.IsTrial(); }
  bool NextWaveIsTrial() const { return _step.NextIsTrial; }
  int WaveTotal() const { return _waveTotal; }
  int WaveKills() const { return _waveKills; }
  int WaveLeft() const { return std::max(0, _waveTotal - _waveKills); }
  const std::vector<Ref<Health>>& WaveEnemies() const { return _waveEnemies.Alive(); }

  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  using Step = ArenaWavePlan::Step;

  // The run: arena.cpp.
  Task<> Begin();
  void CountRunRewards();
  Task<> LeadOutLingeringEnemies();
  Task<> ShowGui();
  void OnHeroDied();
  void EndRun();

  // The waves: arena_waves.cpp. The arena owns every wait, so they are cancelled when its scene is destroyed.
  Task<> PlayStep(Step step);
  Task<> SpawnBoss(Step step);
  Task<> SpawnWave(WaveSettings wave, Step step, Ref<Transform> spawnPoints);
  Task<> SpawnInGroups(WaveSettings wave);
  Task<> SpawnToppingUp(WaveSettings wave);
  Task<> UntilARoomIsAvailable();
  Task<> UntilFewerLiveThan(int count);
  Ref<Transform> TakeWavePoint();
  Task<> SpawnEnemy(EnemySettings enemy, Ref<Transform> spawnPoint);
  void CountKill(Ref<SceneObject> body);
  void TryClearScene();

  std::vector<Ref<ArenaSpawner>> _spawners;
  Ref<GenericPlayerTrigger> _activateTrigger;    // begins the run; inside it the hero can't be revived
  Ref<GenericPlayerTrigger> _lockPlayerTrigger;  // when the hero enters it, he counts as inside
  Ref<Transform> _deathGoldPosition, _bossSpawnPoints;
  int _wavesUntilBoss = 5;  // waves between two trials, and one more for each past trial
  float _leadOutAfterSeconds = 10, _leadOutCheckSeconds = 1;

  bool _isPlayerInside = false, _isWorking = false, _runEnded = false;
  int _score = 0, _wavesCleared = 0, _trialsCleared = 0, _experienceGained = 0, _goldPickedUp = 0;
  int _bossIndex = 0, _bossesSpawned = 0;
  std::deque<Ref<SceneObject>> _deadEnemies, _spawnedEquipment;  // the oldest first
  Ref<SceneObject> _gui;

  Step _step;
  int _waveTotal = 0, _waveKills = 0;
  std::vector<Ref<Transform>> _wavePoints;  // spawn points of this wave that aren't used yet
  ArenaWaveEnemies _waveEnemies{this};
};
