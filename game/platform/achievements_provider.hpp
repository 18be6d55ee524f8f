// How the game reports achievements, and the store that takes them.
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

// Its tasks tell that the store has answered, not what.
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
