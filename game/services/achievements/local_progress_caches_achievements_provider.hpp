// Reports achievements to the store, and notes them in the shared save first, so that they can be reported again later.
#pragma once
#include "engine/core/function_ref.hpp"
#include "game/platform/achievements_provider.hpp"

class IAchievementsDataProvider;
struct SharedStorage;

class LocalProgressCachesAchievementsProvider : public IAchievementsProvider {
 public:
  LocalProgressCachesAchievementsProvider(Ref<IAchievementsProvider> cloudProvider, Ref<SharedStorage> localProgress,
                                          Ref<IAchievementsDataProvider> achievementsData)
      : _cloudProvider(cloudProvider), _localProgress(localProgress), _achievementsData(achievementsData) {}

  // An id that isn't in the catalogue is reported to the store, too, but not noted.
  Task<> Unlock(std::string id) override;
  Task<> Increment(std::string id, int addSteps) override;
  Task<> SetStepsAtLeast(std::string id, int steps) override;
  Task<> OpenGui() override { return _cloudProvider->OpenGui(); }

  Task<> ResyncAchievements();  // reports all noted achievements to the store again, one after the other

 private:
  void Note(const std::string& id, FunctionRef<int64_t(int64_t cached)> steps);

  Ref<IAchievementsProvider> _cloudProvider;
  Ref<SharedStorage> _localProgress;
  Ref<IAchievementsDataProvider> _achievementsData;
};
