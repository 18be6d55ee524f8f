// The interface through which the game reports achievements, and its implementation for the store.
#pragma once
#include <string>

#include "engine/core/task.hpp"

class AchievementsClient;

class IAchievementsProvider : public Entity {
 public:
  virtual Task<> Unlock(std::string achievementId) = 0;
  virtual Task<> Increment(std::string achievementId, int addSteps) = 0;
  virtual Task<> SetStepsAtLeast(std::string achievementId, int steps) = 0;
  virtual Task<> OpenGui() = 0;
};

// Its tasks end when the store has answered, whatever the answer was. Only OpenGui doesn't wait.
class GooglePlayAchievementsProvider : public IAchievementsProvider {
 public:
  explicit GooglePlayAchievementsProvider(Ref<AchievementsClient> client) : _client(client) {}
  Task<> Unlock(std::string achievementId) override;
  Task<> Increment(std::string achievementId, int addSteps) override;
  Task<> SetStepsAtLeast(std::string achievementId, int steps) override;
  Task<> OpenGui() override;

 private:
  Ref<AchievementsClient> _client;
};
