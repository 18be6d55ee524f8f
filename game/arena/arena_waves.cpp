// How the arena plays one wave, from its announcement to its last kill.
#include "game/arena/arena.hpp"
#include "game/arena/arena_record.hpp"
#include "game/arena/arena_spawner.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr double SpawnInterval = 1;
constexpr size_t MostBodies = 10, MostDroppedPieces = 30;

template <class T> const T& AnyOf(const std::vector<T>& list) { return list[size_t(Random::Int(0, int(list.size())))]; }

// Each object vanishes after a random time, so that players don't see that a kill has removed it.
void CleanUp(std::deque<Ref<SceneObject>>& queue, size_t maxCount) {
  for (; queue.size() > maxCount; queue.pop_front())
    if (queue.front()) queue.front()->Destroy(Random::Int(1, 10));
}
}  // namespace

Task<> Arena::PlayStep(Step step) {
  if (step.IsTrial()) return SpawnBoss(step);
  const auto& waves = step.Kind == ArenaWavePlan::Kind::Initial ? InitialWaves : LoopWaves;
  return SpawnWave(waves.at(size_t(step.Index)), step, nullptr);
}

// Each trial makes the later ones harder. If one fails with an error, its wave is repeated in the next trial.
Task<> Arena::SpawnBoss(Step step) {
  WaveSettings wave = BossWaves.at(size_t(_bossIndex));
  wave.TotalCount = ArenaWavePlan::TrialTotalCount(wave.TotalCount, _bossesSpawned);
  for (EnemySettings& enemy : wave.EnemyPrefabs) enemy.Level += _bossesSpawned;
  ++_bossesSpawned;
  co_await SpawnWave(wave, step, _bossSpawnPoints);
  _bossIndex = (_bossIndex + 1) % int(BossWaves.size());
}

Task<> Arena::SpawnWave(WaveSettings wave, Step step, Ref<Transform> spawnPoints) {
  _wavePoints.clear();
  if (spawnPoints) _wavePoints.assign(spawnPoints->Children().begin(), spawnPoints->Children().end());
  _waveEnemies.Clear();
  _step = step;
  _waveTotal = ArenaWavePlan::Total(wave);
  _waveKills = 0;
  WaveStarted.RaiseLogged(*this);

  co_await (wave.Type == WaveSettings::WaveType::All ? SpawnInGroups(wave) : SpawnToppingUp(wave));
  // Always takes at least one frame, so that a loop of empty waves can't hang the game.
  co_await Wait::Until(this, [this] { return !_waveEnemies.Any(); });

  ++_wavesCleared;
  if (step.IsTrial()) ++_trialsCleared;
  Facade::ArenaRecord->Save(_score);
  WaveCleared.RaiseLogged(*this);
  Facade::ArenaRecord->Report().Detach();
}

Task<> Arena::SpawnInGroups(WaveSettings wave) {
  int cap = wave.RandomCount.GetRandomInt();
  for (const EnemySettings& enemy : wave.EnemyPrefabs) {
    co_await UntilARoomIsAvailable();
    co_await SpawnEnemy(enemy, TakeWavePoint());
    if (_waveEnemies.Count() >= cap) {
      co_await UntilFewerLiveThan(1);
      cap = wave.RandomCount.GetRandomInt();
    }
    co_await Wait::Seconds(SpawnInterval, this);
  }
}

Task<> Arena::SpawnToppingUp(WaveSettings wave) {
  if (wave.EnemyPrefabs.empty()) throw std::logic_error(fmt::format("arena wave {} has no enemies", _step.Number));
  const int cap = std::max(1, wave.RandomCount.GetRandomInt());  // with a cap below 1 the wait would never end
  for (int spawned = 0; spawned < wave.TotalCount; ++spawned) {
    co_await UntilARoomIsAvailable();
    const EnemySettings& enemy = AnyOf(wave.EnemyPrefabs);
    co_await SpawnEnemy(enemy, TakeWavePoint());
    co_await UntilFewerLiveThan(cap);
    co_await Wait::Seconds(SpawnInterval, this);
  }
}

Task<> Arena::UntilARoomIsAvailable() {
  while (std::ranges::none_of(_spawners, [](auto room) { return room->IsAvailable(); })) co_await Wait::NextFrame(this);
}

Task<> Arena::UntilFewerLiveThan(int count) {
  while (_waveEnemies.Count() >= count) co_await Wait::NextFrame(this);
}

Ref<Transform> Arena::TakeWavePoint() {
  if (_wavePoints.empty()) return nullptr;
  const Ref<Transform> point = AnyOf(_wavePoints);
  std::erase(_wavePoints, point);
  return point;
}

Task<> Arena::SpawnEnemy(EnemySettings enemy, Ref<Transform> spawnPoint) {
  auto rooms = _spawners;
  std::erase_if(rooms, [](auto room) { return !room->IsAvailable(); });
  if (rooms.empty()) throw std::logic_error("no spawn room of the arena is available");

  const Ref<SceneObject> instance = co_await AnyOf(rooms)->Spawn(enemy, spawnPoint);
  if (!Alive()) throw Cancelled{};
  if (!instance) co_return;
  _waveEnemies.Track(instance->Find<Health>(), {this, [this, instance] { CountKill(instance); }});
  if (const auto equipment = instance->Find<NpcEquipment>())
    equipment->AnyDropped.Add(this, [this](SceneObject& piece) { _spawnedEquipment.push_back(&piece); });
}

void Arena::CountKill(Ref<SceneObject> body) {
  _deadEnemies.push_back(body);
  TryClearScene();
  ++_score;
  ++_waveKills;
  EnemyKilled.RaiseLogged(*this);
  // A new record is saved at once, since the player sees it and may quit now.
  if (Facade::ArenaRecord->IsBeaten(_score)) Facade::ArenaRecord->Save(_score);
  if (Facade::ArenaRecord->BreaksRecord(_score)) RecordBroken.RaiseLogged(*this);
}

void Arena::TryClearScene() {
  CleanUp(_deadEnemies, MostBodies);
  CleanUp(_spawnedEquipment, MostDroppedPieces);
}
