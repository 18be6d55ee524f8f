#include "game/platform/achievements_provider.hpp"

#include "engine/platform/services/game_services.hpp"
#include "game/platform/store_screen.hpp"

Task<> GooglePlayAchievementsProvider::Unlock(std::string achievementId) { co_await _client->Unlock(achievementId); }

Task<> GooglePlayAchievementsProvider::Increment(std::string achievementId, int addSteps) {
  co_await _client->Increment(achievementId, addSteps);
}

Task<> GooglePlayAchievementsProvider::SetStepsAtLeast(std::string achievementId, int steps) {
  co_await _client->SetStepsAtLeast(achievementId, steps);
}

Task<> GooglePlayAchievementsProvider::OpenGui() {
  _client->ShowAll();
  TellIfStoreHasNoScreen();
  co_return;
}
