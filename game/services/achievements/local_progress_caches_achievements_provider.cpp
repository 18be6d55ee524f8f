#include "game/services/achievements/local_progress_caches_achievements_provider.hpp"

#include "engine/core/strict.hpp"
#include "game/save/schema/shared/shared_storage.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/achievements/achievements_data_provider.hpp"

void LocalProgressCachesAchievementsProvider::Note(const std::string& id, FunctionRef<int64_t(int64_t)> steps) {
  auto achievement = _achievementsData->AllAchievements().Find(id);
  if (!achievement) {
    Strict::ReportMissing(this, "no asset with the label \"achievements\" has the id \"{}\", so it isn't saved", id);
    return;
  }
  auto& cached = _localProgress->Achievements[id].CompletedSteps;
  cached = int(std::min<int64_t>(steps(cached.Value()), achievement->StepsToComplete()));
}

Task<> LocalProgressCachesAchievementsProvider::Unlock(std::string id) {
  co_await _achievementsData->InitializeIfNeeded();
  Note(id, [](int64_t) { return std::numeric_limits<int64_t>::max(); });
  co_await _cloudProvider->Unlock(id);
}

Task<> LocalProgressCachesAchievementsProvider::Increment(std::string id, int addSteps) {
  co_await _achievementsData->InitializeIfNeeded();
  Note(id, [&](int64_t cached) { return cached + addSteps; });
  co_await _cloudProvider->Increment(id, addSteps);
}

Task<> LocalProgressCachesAchievementsProvider::SetStepsAtLeast(std::string id, int steps) {
  co_await _achievementsData->InitializeIfNeeded();
  Note(id, [&](int64_t cached) { return std::max<int64_t>(cached, steps); });
  co_await _cloudProvider->SetStepsAtLeast(id, steps);
}

Task<> LocalProgressCachesAchievementsProvider::ResyncAchievements() {
  co_await _achievementsData->InitializeIfNeeded();
  std::vector<Ptr<AchievementCache>> caches;
  for (auto& cache : _localProgress->Achievements.Items()) caches.push_back(&cache);

  for (auto& cache : caches) {
    const std::string id(cache->Key());
    const int steps = cache->CompletedSteps;
    auto achievement = _achievementsData->AllAchievements().Find(id);
    if (steps < 1 || !achievement) continue;
    co_await (steps >= achievement->StepsToComplete() ? Unlock(id) : SetStepsAtLeast(id, steps));
  }
}
